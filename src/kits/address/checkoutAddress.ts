import { insistent, joined, settled } from '@/api'
import { withoutGaps } from '@/api/emptyLists'
import { globalEvents } from '@/common/events'
import { failureOf } from '@/common/feedback'
import { userInfo } from '@/common/session'
import type { UserAddress } from '@/common/userAddress'
import { storage } from '@/phone/storage'

export type { UserAddress }

/** The stored choice survives a logout, so it carries its user's number. */
type PickedAddress = UserAddress & { user: string }

/** The address that the current user picked for orders. Another user's choice on this phone is ignored. */
export function pickedAddress(): UserAddress | undefined {
  const no = userInfo()?.no
  const picked = storage.get<PickedAddress>('checkAddress')
  return no && picked?.user === no ? picked : undefined
}

export function pickAddress(address: UserAddress): void {
  storage.set('checkAddress', { ...address, user: userInfo()!.no } satisfies PickedAddress)
  globalEvents.emit('addressPicked', address.id)
}

export function forgetPickedAddress({ id }: Pick<UserAddress, 'id'>): void {
  if (pickedAddress()?.id === id) storage.remove('checkAddress')
}

/**
 * The delivery address: the picked one, else the default, else the first. Null if the address book is empty, undefined if it can't be
 * loaded. The picked address may have been edited or deleted since, so the book's version is used. Checkouts call this each time they are
 * shown, as the user may be returning from the address book.
 */
export async function checkoutAddress(failed?: (reason: string) => void): Promise<UserAddress | null | undefined> {
  const { reply, how } = await settled(insistent(
    () => joined<UserAddress[] | null>('get', 'getAd_List', {}, { warning: false, atOnce: true })))
  if (reply?.code !== 200) return void failed?.(failureOf({ reply, how }))
  const book = withoutGaps(reply.data ?? [])
  const picked = pickedAddress()
  return book.find(({ id }) => id === picked?.id) ?? book.find(({ is_default }) => Number(is_default) === 1) ?? book[0] ?? null
}
