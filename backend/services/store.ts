/*
 * Serves the merchants' pages and records who follows which store. The handlers find the merchant
 * from the spid parameter through storeOf, which refuses an unknown one; the goods list alone can
 * do without it. Filtering and sorting of goods is shared with the mall through wantedGoods.
 */
import type { Books, User } from '../books'
import type { Category } from '../seed/categories'
import { Done, refuse, type GuestCall, type Service } from '../server/call'
import { goodsRow, wantedGoods } from './shop'

/** The merchants' store fronts. */
export const store: Service = {
  guest: {
    postMer_storeIndex(call) {
      const { is_self, kf_mobile } = storeOf(call)
      return { ...summary(call), is_self, kf_mobile }
    },

    getMer_storeInfo(call) {
      const { star_level, shop_type, shop_introduce, shop_address_hz, open_time, business_license } = storeOf(call)
      return { ...summary(call), star_level, shop_type, shop_introduce, shop_address_hz, open_time, business_license }
    },

    getMer_getDesignSet: call => storeOf(call).design,

    getMer_getTags: call => storeOf(call).tags,

    getMer_getTagTemplate(call) {
      const id = call.params.id('tag_id')
      // The tag must belong to this store before its template is looked up. A foreign tag gives
      // false and a missing template undefined, and both are refused below.
      const template = storeOf(call).tags.some(tag => tag.id === id) && call.books.templates[`shop/${id}`]
      if (!template) return refuse('页面不存在')
      return {
        global: { data: JSON.stringify(template.global) },
        elements: template.elements.map(element => ({ ...element, data: JSON.stringify(element.data) })),
      }
    },

    /** The mall's categories in which the store has goods. */
    postMer_storeCategory(call) {
      const { id } = storeOf(call)
      // Holds the leaf categories that the store's goods use.
      const sold = new Set(call.books.mall.goods.filter(({ spid }) => spid === id).map(goods => goods.subcategory_id))
      // Prunes from the bottom up: first leaves without goods, then groups left empty, and below
      // that whole categories. It builds new objects, so the mall's shared tree stays intact.
      const groups = (subs: Category[]) =>
        subs.map(group => ({ ...group, subs: group.subs.filter(leaf => sold.has(leaf.id)) })).filter(({ subs }) => subs.length)
      return {
        list: call.books.mall.categories.map(each => ({ ...each, subs: groups(each.subs) })).filter(({ subs }) => subs.length),
      }
    },

    /** Links on the operator's own pages have a category but no store: they list the whole mall. */
    postMer_goodsList(call) {
      // A missing spid means the whole mall, but an unknown one is refused.
      const store = call.params.has('spid') ? storeOf(call) : undefined
      // The store filter has to run before paging, or pages would come out short.
      return { list: call.params.pageOf(wantedGoods(call).filter(({ spid }) => !store || spid === store.id)).map(goodsRow) }
    },
  },

  member: {
    getSh_followStore(call) {
      const { books, params, user } = call
      const { id } = storeOf(call)
      const follows = params.choice('type', [1, 2]) === 1
      // Removing the entry first serves both cases: it is the whole of unfollowing, and it stops a
      // repeated follow from counting twice.
      books.mall.followed = books.mall.followed.filter(each => each.user !== user.no || each.spid !== id)
      if (follows) books.mall.followed.push({ user: user.no, spid: id })
      return new Done(follows ? '关注成功' : '已取消关注')
    },
  },
}

function storeOf({ books, params }: Pick<GuestCall, 'books' | 'params'>) {
  const spid = params.id('spid')
  return books.mall.merchants.find(({ id }) => id === spid) ?? refuse('店铺不存在')
}

const followers = ({ mall }: Books, spid: number) => mall.followed.filter(each => each.spid === spid)

/**
 * The fan count adds real followers to the merchant's base figure: 1200 and 3 followers give 1203.
 * Without a signed-in user the relationship is 0.
 */
function summary(call: GuestCall & { user?: User }) {
  const { id, logo, name, fans } = storeOf(call)
  const known = followers(call.books, id)
  return { logo, name, fans_count: fans + known.length, relationship: Number(known.some(({ user }) => user === call.user?.no)) }
}
