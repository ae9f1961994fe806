/**
 * Delivery addresses whose region codes each extend the one before, as in 33, 3301, 330106,
 * 330106002, so pricing can test the province alone against the regions a merchant doesn't deliver
 * to.
 */
export interface Address {
  id: number
  /** The `no` of its owner. */
  user: string
  name: string
  mobile: string
  /** Region codes of 2, 4, 6 and 9 digits; the street may be empty. */
  province: string
  city: string
  area: string
  street: string
  address: string
  is_default: 0 | 1
  tag: string
}

/**
 * Builds new objects on each call; all three belong to one user, and just the first is the
 * default.
 */
export function seedAddresses(): Address[] {
  return [
    { id: 1, user: '100002', name: '林小满', mobile: '13800000002', province: '33', city: '3301', area: '330106', street: '330106002', address: '文三路 188 号 3 幢 602 室', is_default: 1, tag: '家' },
    { id: 2, user: '100002', name: '林小满', mobile: '13800000002', province: '33', city: '3301', area: '330108', street: '', address: '江南大道 588 号恒鑫大厦 12 楼前台', is_default: 0, tag: '公司' },
    { id: 3, user: '100002', name: '林建国', mobile: '13900000012', province: '32', city: '3205', area: '320508', street: '', address: '平江路 66 号', is_default: 0, tag: '' },
  ]
}
