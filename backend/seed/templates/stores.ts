import { backdropPicture, type GoodsKind } from '../../pictures'
import { subcategoryOf } from '../categories'
import { banner, buttons, card, cube, goods, ground, numbered, slider, title, type Template } from './parts'

/** A link to the store's goods list, filtered by one of its categories. */
const category = (category_id: number) => ({ type: 0, url: '/search/index/index', link_id: `goods_cls_shop_${category_id}`, params: { category_id } })
const leaf = (first: number, kind: GoodsKind) => category(subcategoryOf(first, kind))

/** A page with every block that a store can use. */
const furnished = (): Template => ({
  global: ground('#f6f5f3'),
  elements: numbered(
    9001,
    ['ImageSlider', slider([
      [{ title: '听见每一个细节', subtitle: '降噪耳机 开学季直降 200', tone: 'blue', kind: 'earbuds' }, leaf(1, 'earbuds')],
      [{ title: '厨房焕新', subtitle: '空气炸锅 少油更酥脆', tone: 'orange', kind: 'airFryer' }, leaf(8, 'airFryer')],
    ], { margin_top: 12 })],
    ['ButtonGroup', buttons(1, 5, [
      { text: '耳机', icon: 'live', link: leaf(1, 'earbuds'), mark: '热' },
      { text: '手机', icon: 'digital', link: leaf(1, 'phone') },
      { text: '手表', icon: 'flash', link: leaf(1, 'watch') },
      { text: '厨电', icon: 'appliances', link: leaf(8, 'airFryer') },
      { text: '清洁', icon: 'cleaning', link: leaf(8, 'vacuum') },
    ])],
    ['Rubik', cube(4, [
      [{ title: '智能手表', subtitle: '14 天续航', tone: 'purple', kind: 'watch' }, leaf(1, 'watch')],
      [{ title: '机械键盘', tone: 'green', kind: 'keyboard', width: 340, height: 162 }, leaf(1, 'keyboard')],
      [{ title: '复古相机', tone: 'gold', kind: 'camera', width: 340, height: 162 }, leaf(1, 'camera')],
    ])],
    ['TitleBar', title('店长推荐', ['更多', category(1)])],
    ['GoodsGroupShop', goods({ list_type: 1, show_type: 2, spid: 1, category_id: 1 })],
    ['Blank', { content_style: { height: 12, bg_color: '#f6f5f3' } }],
    ['RichText', {
      content: { content: '<p style="text-align:center"><strong>全店 48 小时内发货</strong></p><p style="text-align:center;color:#756d67">七天无理由 · 两年联保 · 以旧换新</p>' },
      content_style: { ...card, padding: 14 },
    }],
    ['TitleBar', title('全部好物')],
    ['GoodsListShop', goods({ list_type: 1, spid: 1 })],
  ),
})

const shelf = (first: number, spid: number, category_id: number, picture: Parameters<typeof banner>[0], backdrop = ''): Template => ({
  global: ground('#f6f5f3', ...backdrop ? [backdrop] : []),
  elements: numbered(
    first,
    ['ImageSlider', slider([[picture, category(category_id)]], { margin_top: 12 })],
    ['TitleBar', title('本页精选', ['更多', category(category_id)])],
    ['GoodsGroupShop', goods({ list_type: 3, spid, category_id })],
  ),
})

/** Keyed by the stores' tag ids. */
export const storePages = (): Record<string, Template> => ({
  'shop/1': furnished(),
  'shop/2': shelf(9021, 1, 1, { title: '影音耳机', subtitle: '通勤路上的安静', tone: 'purple', kind: 'headphones' }),
  'shop/3': shelf(9031, 1, 8, { title: '家电焕新', subtitle: '以旧换新 至高补 500', tone: 'green', kind: 'vacuum' }),
  'shop/4': shelf(9041, 1, 1, { title: '新品首发', subtitle: '轻到 172 克', tone: 'pink', kind: 'phone' },
    backdropPicture('#ffb3c5', '#f6f5f3')),
  'shop/5': shelf(9051, 1, 8, { title: '会员专享', subtitle: '每月 8 日 会员价', tone: 'gold', kind: 'fan' }),
  'shop/11': shelf(9061, 3, 5, { title: '山野鲜集', subtitle: '现摘现发 坏果包赔', tone: 'green', kind: 'fruit' }),
  'shop/12': shelf(9071, 3, 5, { title: '冬日坚果', tone: 'gold', kind: 'nuts' }),
  'shop/21': shelf(9081, 5, 6, { title: '温柔陪伴', subtitle: '母婴好物', tone: 'pink', kind: 'bear' }),
  'shop/22': shelf(9091, 5, 7, { title: '动起来', subtitle: '居家健身', tone: 'blue', kind: 'yogaMat' }),
})
