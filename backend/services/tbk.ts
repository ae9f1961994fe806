import { refuse, refuseWith, type Service } from '../server/call'
import { webPage } from '../server/webPage'

/** What leads to each kind of outside activity. */
const partners: Record<string, object> = {
  didi: { type: 1, url: webPage('滴滴出行'), params: {} },
  jutuike: { type: 1, url: webPage('聚推客优惠'), params: {} },
  myxq_recharge: { type: 1, url: webPage('话费充值'), params: {} },
  'flash-game': { type: 1, url: webPage('联盟任务'), params: {} },
  meituan: { type: 2, url: webPage('美团外卖红包'), params: {} },
  elem: { type: 2, url: '', params: { appid: 'gh_0000000000e1', page: 'pages/coupon/index?from=veloria' } },
}

export const tbk: Service = {
  guest: {
    /** Looks for an offer in what the phone's clipboard holds. */
    postTk_newClipboard({ params }) {
      params.text('keyword')
      return { goods_detail: null, istanchuang: 0 }
    },
  },
  member: {
    postTk_getActivityLink({ books, params, user }) {
      const { activities, authorised } = books.affiliate
      const activity = activities[params.id('id')] ?? refuse('活动不存在')
      if (!authorised[activity.marketplace].has(user.no)) {
        if (activity.marketplace === 'taobao') refuseWith('TBK10007', '请先完成淘宝授权')
        refuseWith('TBK30007', '请先完成拼多多授权')
      }
      return { url: activity.url }
    },

    postTk_mpThirdActivityLink({ params }) {
      const kind = params.text('type')
      if (kind !== 'duomai') return partners[kind] ?? refuse('活动已下线')
      // It answers with a word to the user where it has no address.
      return { type: 1, url: params.has('id') ? webPage('多麦商城') : '该商家活动已结束', params: {} }
    },

    /** For a phone with the Taobao SDK, which answers with what `postTk_apiSdkBack` then hands in. */
    postTk_IsOauth: () => ({ oauthurl: webPage('淘宝授权') }),
    postTk_apiSdkBack({ books, params, user }) {
      params.text('state')
      params.text('code')
      books.affiliate.authorised.taobao.add(user.no)
    },

    /* Where it happens on the marketplace's own page, that page tells us. Here, who asks for it has been there. */
    postTk_getTBAuthUrl({ books, user }) {
      books.affiliate.authorised.taobao.add(user.no)
      return webPage('淘宝授权')
    },
    postTk_getActivityisOuth({ books, user }) {
      books.affiliate.authorised.pdd.add(user.no)
      return { oauthurl: webPage('拼多多授权') }
    },
  },
}
