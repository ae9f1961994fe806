/*
 * Serves the configurable pages of the client: templates with their elements, the tab bar,
 * notices, and the data that single elements load afterwards. A template response carries element
 * ids, and later requests send such an id back to have its settings looked up across all
 * templates. Most data is open to any session; only the signed parameters for external pages need
 * a user.
 */
import { createHash } from 'node:crypto'
import type { Books, User } from '../books'
import { points, yuan } from '../money'
import { seedCategoryButtons } from '../seed/buttons'
import { commissionNews, elementNews } from '../seed/news'
import { blame, refuse, type Service } from '../server/call'
import { network } from '../verticals/fans'
import { goodsRow } from './shop'

/** The values that counter elements can show. An element's `count` setting selects one. */
const counts: Record<string, (user: User, books: Books) => number | string> = {
  points: user => points(user.credit1),
  balance: user => yuan(user.credit2),
  commission: user => yuan(user.credit3),
  team: (user, books) => network(books, user.uid).length,
}

/**
 * Searches the elements of all templates, so element ids must be unique across pages; with
 * duplicates the first match wins.
 */
export const elementOf = ({ templates }: Books, id: number) =>
  Object.values(templates).flatMap(({ elements }) => elements).find(element => element.id === id) ?? refuse('组件不存在')

/** Interleaves the categories: the first product of each, then the second of each, and so on. */
function mixed<Row extends { category_id: number }>(goods: readonly Row[]): Row[] {
  // A row's rank is its position within its own category. For A1, A2, B1 the ranks are 0, 1, 0,
  // and the stable sort gives A1, B1, A2. toSorted leaves the given array unchanged.
  const rank = (row: Row) => goods.filter(({ category_id }) => category_id === row.category_id).indexOf(row)
  return goods.toSorted((a, b) => rank(a) - rank(b))
}

export const design: Service = {
  guest: {
    getMpTemplate({ books, params }) {
      const page = params.choice('page_type', [8, 16, 17, 18])
      const id = params.id('template_id', { or: undefined })
      if ((page === 8 || page === 18) && !id) return blame(`page type ${page} needs a template_id`)
      // Templates are keyed by page type alone or with an id: page 16 without an id reads "16",
      // page 8 with id 3 reads "8/3".
      const template = books.templates[id ? `${page}/${id}` : page] ?? refuse('页面不存在')
      // The settings are sent as JSON strings inside the JSON response, so the client has to parse
      // them a second time.
      return {
        global: { data: JSON.stringify(template.global) },
        elements: template.elements.map(element => ({ ...element, data: JSON.stringify(element.data) })),
      }
    },

    getMpTabBar({ books, params }) {
      params.choice('device_type', [4])
      const bar = books.templates.tabBar ?? refuse('未设置导航')
      return { global: { data: JSON.stringify(bar.global) } }
    },

    /** The links of the houses on the illustrated home page. */
    getQButton({ books, params }) {
      params.choice('type', [1])
      return books.town
    },

    // The list omits each notice's `content`, which the detail request returns.
    getUs_messageNoticeList: ({ books, params }) => ({ list: params.pageOf(books.notices).map(({ content, ...notice }) => notice) }),

    getUs_messageNoticeDetail: ({ books, params }) => {
      const id = params.id('id')
      return books.notices.find(notice => notice.id === id) ?? refuse('公告不存在')
    },

    /**
     * An element's goods: the first ones of its configured category, or a mix of all without one. A store's elements show only that store's
     * goods.
     */
    getGoodsGroupData({ books, params }) {
      const { category_id: category, spid, global_element } = elementOf(books, params.id('id')).data
      // Without a `goods_type` this is NaN, which equals neither 2 nor 3, so the goods come from
      // the mall.
      const type = Number((global_element as { goods_type?: number } | undefined)?.goods_type)
      const { mall, offers } = books
      const goods = type === 2 ? offers.points : type === 3 ? offers.travel : mall.goods.filter(each => !spid || each.spid === spid)
      // A category is cut to 6 rows before paging, so further pages can't reach beyond them; the
      // mix isn't cut.
      const rows = category ? goods.filter(each => each.category_id === category).slice(0, 6) : mixed(goods)
      return { list: params.pageOf(rows).map(goodsRow) }
    },

    getNoticeData({ params }) {
      params.id('id')
      return { list: elementNews.map(text => ({ text })) }
    },

    getCommissionNotice: () => commissionNews,

    getCategoryButtonGroupData({ params }) {
      params.id('id')
      params.choice('type', [4])
      return { list: seedCategoryButtons() }
    },

    getDataButtonGroupData({ books, params, user }) {
      const id = params.id('id')
      // Unlike `elementOf`, an unknown id isn't refused here: the response then has all values of
      // `counts`, in their declared order.
      const element = Object.values(books.templates).flatMap(template => template.elements).find(each => each.id === id)
      const { content_arr: counters } = (element?.data.content ?? {}) as { content_arr?: { count?: string }[] }
      const wanted = counters?.map(({ count = '' }) => count) ?? Object.keys(counts)
      // Guests get 0 for each counter, and so does a name that `counts` lacks. The list keeps the
      // order of the configured counters, so the client can match them by position.
      return { list: wanted.map(count => (user && counts[count]?.(user, books)) ?? 0) }
    },
  },
  member: {
    /** Signed parameters that identify the user to an external web page: the user number, the mobile number, or both. */
    posGetH5Param({ params, user }) {
      // Spreading the number 0 adds nothing, so a flag of 0 leaves its field out.
      const known = {
        uid: user.uid,
        ...params.integer('no_st', { min: 0, max: 1 }) && { no: user.no },
        ...params.integer('mb_st', { min: 0, max: 1 }) && { mobile: user.mobile },
      }
      // The signed text depends on the order of the fields above: uid, then no, then mobile,
      // joined by commas. With uid 7 and no 12 it is "7,12" after the `encry_type` prefix, so
      // reordering them changes the signature.
      const text = params.text('encry_type', { or: '' }) + Object.values(known).join()
      return { ...known, sign: createHash('md5').update(text).digest('hex') }
    },
  },
}
