import { matches } from '../../searching'
import { refuse, type Service } from '../../server/call'
import { timeText } from '../../times'
import { creationBooks } from './books'

/** Short videos that creators may publish. Only members can download them. */
export const videos: Service = {
  guest: {
    getCa_videoList(call) {
      const { books, params } = call
      const word = params.text('title', { or: '' })
      return {
        list: params.pageOf(creationBooks(books).videos.filter(({ title }) => matches(title, word)))
          .map(({ skus, ...video }) => ({ ...video, p_time: timeText(video.p_time) })),
      }
    },
  },
  member: {
    postCa_downloadVideo({ books, params, user }) {
      const id = params.id('video_id')
      const { members, videos: all } = creationBooks(books)
      const video = all.find(each => each.id === id) ?? refuse('视频已下架')
      if ((members.get(user.no) ?? 0) < Date.now()) refuse('请先开通会员', null, 50024)
      return { oss_url: video.v_url, skus: video.skus }
    },
  },
}
