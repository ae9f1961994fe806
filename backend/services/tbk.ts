import type { Service } from '../server/call'

export const tbk: Service = {
  guest: {
    /** Looks for an offer in what the phone's clipboard holds. */
    postTk_newClipboard({ params }) {
      params.text('keyword')
      return { goods_detail: null, istanchuang: 0 }
    },
  },
}
