import { refuse, type Service } from '../server/call'

export const o2o: Service = {
  member: {
    /** A merchant takes a customer's voucher. */
    postOt_Verify({ books, params }) {
      const voucher = books.vouchers.find(each => each.verify_url === params.text('verify_url')) ?? refuse('券码不存在')
      if (voucher.used) refuse('该券码已核销')
      voucher.used = true
    },
  },
}
