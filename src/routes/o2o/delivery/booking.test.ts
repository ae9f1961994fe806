import { expect, it } from 'vitest'
import type { UserAddress } from '@/common/userAddress'
import { useBooking } from './booking'

const address = (address: string) => ({ address, province: { name: '浙江省' } }) as UserAddress
const place = { longitude: 120.1, latitude: 30.2 }

it.each([
  ['picked before the first address', 'place,a', true],
  ['of an address that was edited elsewhere than in its place', 'a,place,a', true],
  ['of another address', 'a,place,b', false],
  ['that the first address has found, of another one', 'place,a,b', false],
  ['of an address that was deleted, of another one', 'a,place,,b', false],
  ['picked after an address was deleted', 'a,,place,b', true],
])('a place %s: %s', (_, steps, stays) => {
  const booking = useBooking('')
  for (const step of steps.split(',')) {
    if (step === 'place') booking.setPlace('receiver', place)
    else booking.setAddress('receiver', step && address(step))
  }
  expect(Boolean(booking.parties.receiver.place)).toBe(stays)
})
