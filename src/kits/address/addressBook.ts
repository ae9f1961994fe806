import { get, post } from '@/api'
import { ask, showLoad, showToast, textOf } from '@/common/feedback'
import { readAnew, useLoaded } from '@/common/loaded'
import { jumpTo, withQuery } from '@/common/navigation'
import { regionNames, type UserAddress } from '@/common/userAddress'
import { useWriteLock } from '@/common/writeLock'
import type { AddressInfo } from './addressForm'
import { forgetPickedAddress } from './checkoutAddress'

/** The user's addresses. `form` is the route of the edit page; `removed` is called for each deleted address. */
export function useAddressBook(form: string, removed: (address: UserAddress) => void = () => {}) {
  const list = useLoaded(options => get<UserAddress[] | null>('getAd_List', {}, options), rows => rows ?? [])
  /** The address whose deletion was sent last. */
  let last: UserAddress
  const lock = useWriteLock(readAnew(list, () => !list.value!.some(({ id }) => id === last.id)), forget)

  function forget() {
    forgetPickedAddress(last)
    removed(last)
  }

  return {
    list,

    edit(address: UserAddress) {
      const [provinceName = '', cityName = '', areaName = '', streetName = ''] = regionNames(address)
      const info: AddressInfo = { id: address.id, provinceName, cityName, areaName, streetName }
      jumpTo(withQuery(form, { info }))
    },

    async remove(address: UserAddress) {
      if (!await ask('确认删除该地址?')) return
      const call = lock.send(() => {
        last = address
        showLoad()
        return post('postAd_del', { address_id: address.id })
      }, address.id)
      void call?.then(reply => {
        showToast(textOf(reply))
        if (reply.code === 200) forget()
      })
      // After a refusal, too: it may have been deleted before.
      void call?.ended.then(how => how === 'reply' && void list.load())
    },
  }
}
