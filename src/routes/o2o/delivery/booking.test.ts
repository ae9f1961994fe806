import { expect, it } from 'vitest'
import type { UserAddress } from '@/common/userAddress'
import { useBooking } from './booking'

const address = (address: string) => ({ address, province: { name: '浙江省' } }) as UserAddress
const place = { longitude: 120.1, latitude: 30.2 }

it.each([
  ['picked before the first address', 'place,a', true],
  ['after an edit that leaves the address text unchanged', 'a,place,a', true],
  ['after the address is replaced', 'a,place,b', false],
  ['picked before the first address, after that is replaced', 'place,a,b', false],
  ['after the address is deleted and another is chosen', 'a,place,,b', false],
  ['picked after an address was deleted', 'a,,place,b', true],
])('keeps or clears a map position %s: %s', (_, steps, stays) => {
  const booking = useBooking('')
  for (const step of steps.split(',')) {
    if (step === 'place') booking.setPlace('receiver', place)
    else booking.setAddress('receiver', step && address(step))
  }
  expect(Boolean(booking.parties.receiver.place)).toBe(stays)
})
