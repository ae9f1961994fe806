/*
 * Shows the gift bags to guests: a paged list, the details of one bag and its SKUs. The list
 * leaves out bags with status 0. The other two handlers go through findGift, which matches by id
 * alone, so the detail reply carries the status along.
 */
import { yuan } from '../../money'
import { refuse, type Call, type Service } from '../../server/call'
import { memberBooks } from './books'
import { grantRow } from './levels'
import type { Gift } from './seed'

export const gifts: Service = {
  guest: {
    getMe_goodsList({ books, params }) {
      const rows = memberBooks(books).gifts.filter(({ status }) => status)
      return { list: params.pageOf(rows).map(gift => ({ ...grantRow(gift), line_price: yuan(gift.line_price) })) }
    },

    postMe_detail(call) {
      const { title, banner_img, main_img, status, price, level, recommend_reason, express_price, detail } = findGift(call)
      // A bag with a shipping fee gets express_type 2, one with a fee of 0 gets 1.
      return {
        title, banner_img, main_img, status, price: yuan(price), buy_after_name: level.name, buy_after_icon: level.icon, recommend_reason,
        express_type: express_price ? 2 : 1, express_price: yuan(express_price), detail, kf_tel: '0571-88001234',
      }
    },

    postMe_goodsSku: call => ({ list: findGift(call).skus }),
  },
}

function findGift({ books, params }: Call): Gift {
  const id = params.id('good_id')
  return memberBooks(books).gifts.find(gift => gift.id === id) ?? refuse('商品不存在或已下架')
}
