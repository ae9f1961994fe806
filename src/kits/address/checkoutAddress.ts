import { insistent, joined, settled } from '@/api'
import { failureOf } from '@/common/feedback'
import { userInfo } from '@/common/session'
import type { UserAddress } from '@/common/userAddress'
import { storage } from '@/phone/storage'

export type { UserAddress }

/** The pick outlives a logout, so it carries the number of the user it belongs to. */
type PickedAddress = UserAddress & { user: string }

/** The address that this user has picked for their orders. What somebody else has picked on this phone is none. */
export function pickedAddress(): UserAddress | undefined {
  const no = userInfo()?.no
  const picked = storage.get<PickedAddress>('checkAddress')
  return no && picked?.user === no ? picked : undefined
}

export function pickAddress(address: UserAddress): void {
  storage.set('checkAddress', { ...address, user: userInfo()!.no } satisfies PickedAddress)
}

export function forgetPickedAddress({ id }: Pick<UserAddress, 'id'>): void {
  if (pickedAddress()?.id === id) storage.remove('checkAddress')
}

/**
 * Where an order goes: to the address picked, else to the default one, else to the first; null while the book is
 * empty, nothing when it can't be read. A pick may have been edited or deleted since, and orders go where the book
 * says. Checkouts ask each time they show, as the user may come back from the address book.
 */
export async function checkoutAddress(failed?: (reason: string) => void): Promise<UserAddress | null | undefined> {
  const { reply, how } = await settled(insistent(
    () => joined<UserAddress[] | null>('get', 'getAd_List', {}, { warning: false, atOnce: true })))
  if (reply?.code !== 200) return void failed?.(failureOf({ reply, how }))
  const book = reply.data ?? []
  const picked = pickedAddress()
  return book.find(({ id }) => id === picked?.id) ?? book.find(({ is_default }) => Number(is_default) === 1) ?? book[0] ?? null
}
