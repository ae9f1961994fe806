/*
 * Serves a directory of outside shops by category, and the link that leads to one of them. The
 * table of shelves is expanded into numbered categories and shops, which the books hold together
 * with the page's look. A guest reads all of it in one call; a member then sends back a shop's id
 * and gets a link or a reason.
 */
import { ownBooks } from '../../books'
import { bannerPicture, logoPicture } from '../../pictures'
import { refuse, type Service } from '../../server/call'
import { webPage } from '../../server/webPage'

interface OutsideShop {
  id: number
  diy_logo: string
  ads_logo: string
  diy_name: string
  diy_subtitle: string
}

/** By category: the number of shops, the words used in their names, and their offers. */
const shelves: Record<string, [count: number, kinds: string[], offers: string[]]> = {
  服饰鞋包: [45, ['服饰', '鞋履', '箱包', '内衣', '童装'], ['最高返 8%', '新品返 6%', '满 300 减 40', '换季五折起']],
  美妆个护: [20, ['护肤', '彩妆', '香氛'], ['最高返 12%', '会员日加返', '买一赠一']],
  数码家电: [19, ['数码', '影音', '厨电'], ['最高返 3%', '以旧换新', '六期免息']],
  出行住宿: [7, ['民宿', '机票', '租车'], ['预订返 4%', '提前三天更优惠']],
  海外购: [4, ['海淘'], ['全球直邮', '最高返 9%']],
}
const words = ['木棉', '云朵', '青石', '南屿', '拾光', '白鹭', '橙子', '西塘', '霁月', '山海', '麦田', '知夏', '北纬', '暖阳', '竹里']

const seedDirectory = () => Object.entries(shelves).map(([name, [count, kinds, offers]], at) => ({
  id: at + 1,
  name,
  shop_list: Array.from({ length: count }, (_, n): OutsideShop => {
    // The words repeat after 15 shops, so the kind moves one step further with each round: in the
    // first category shop 0 is 木棉服饰 and shop 15 is 木棉鞋履, not the same name again.
    const diy_name = words[(n + at * 4) % words.length]! + kinds[Math.floor(n / words.length + n) % kinds.length]!
    const logo = logoPicture(diy_name)
    // The id joins category and position: position 3 in the second category is 203. Ids stay
    // unique as long as a category has at most 100 shops.
    return { id: (at + 1) * 100 + n, diy_logo: n % 4 ? logo : '', ads_logo: logo, diy_name, diy_subtitle: offers[n % offers.length]! }
  }),
}))

const directoryBooks = ownBooks(() => ({
  config: {
    title: '品牌返利', bg_color: '#ff6b4a', slider_image_status: 1, show_category_status: 1, image_border_radius: 1,
    slider_image: [
      bannerPicture({ title: '逛品牌 拿返利', subtitle: '下单后次月到账', tone: 'orange', kind: 'bag' }), bannerPicture({ title: '美妆节', subtitle: '最高返 12%', tone: 'pink', kind: 'lipstick' }),
    ],
  },
  list: seedDirectory(),
}))

/** A directory of outside shops that pay buyers a rebate, by category. */
export const shopDirectory: Service = {
  guest: {
    postTa_dmIndex: ({ books }) => directoryBooks(books),
  },
  member: {
    postTa_dmGetLink({ books, params }) {
      const id = params.id('id')
      const shop = directoryBooks(books).list.flatMap(({ shop_list }) => shop_list).find(each => each.id === id) ?? refuse('店铺不存在')
      // Without a URL, the service returns the reason in the same field.
      return { link: id % 100 === 3 ? '该店铺活动已结束' : `${webPage(shop.diy_name)}&shop=${id}` }
    },
  },
}
