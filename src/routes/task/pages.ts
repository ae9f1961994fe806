import { definePages } from '@/stack/pages'

export default definePages(import.meta.glob('./**/[a-z]*.vue'), `
  card/detail card/list alliance/index duomai/index xiaoju/index xiaoju/order kuaidian/index
  kuaidian/details kuaidian/order meituan/index meituan/order antplanet/order wikeyun/detail
  wikeyun/order jutuike/order unionMine/temporary unionMine/release unionMine/details
  unionMine/work unionMine/workDetails unionMine/voucher unionMine/differences unionTask/unionType
  unionTask/release unionTask/deliver unionTask/buy unionTask/take unionTask/takeout
  unionTask/confirmOrder unionTask/hall unionTask/details broker/detail broker/order
  broker/orderDetail tiktok/index tiktok/bind tiktok/order tiktok/list tiktok/rich tiktok/video
`)
