import { get, post } from '@/api'
import { ask, showLoad, showToast, textOf } from '@/common/feedback'
import { useLoaded } from '@/common/loaded'
import { jumpTo, withQuery } from '@/common/navigation'
import { regionNames, type UserAddress } from '@/common/userAddress'
import { useWriteLock } from '@/common/writeLock'
import type { AddressInfo } from './addressForm'
import { forgetPickedAddress } from './checkoutAddress'

/** The user's addresses. `form` is the route of the edit page; `removed` is called for each deleted address. */
export function useAddressBook(form: string, removed: (address: UserAddress) => void = () => {}) {
  const lock = useWriteLock()
  const list = useLoaded(options => get<UserAddress[] | null>('getAd_List', {}, options), rows => rows ?? [])

  return {
    list,

    edit(address: UserAddress) {
      const [provinceName = '', cityName = '', areaName = '', streetName = ''] = regionNames(address)
      const info: AddressInfo = { id: address.id, provinceName, cityName, areaName, streetName }
      jumpTo(withQuery(form, { info }))
    },

    async remove(address: UserAddress) {
      if (!await ask('确认删除该地址?')) return
      const call = lock.send(() => post('postAd_del', { address_id: address.id }))
      if (!call) return
      showLoad()
      void call.then(reply => {
        showToast(textOf(reply))
        if (reply.code !== 200) return
        forgetPickedAddress(address)
        removed(address)
        void list.load()
      })
    },
  }
}
