import { ownBooks, type User } from '../../books'
import { avatarPicture, bannerPicture } from '../../pictures'
import { matches } from '../../searching'
import { refuse, type GuestCall, type Service } from '../../server/call'
import { categories, levels, seedSchool, type SchoolItem } from './seed'

/** Training articles and videos for sellers. */
export const schoolBooks = ownBooks(() => ({ items: seedSchool() }))

function findItem({ books, params }: GuestCall): SchoolItem {
  const id = params.id('id')
  return schoolBooks(books).items.find(each => each.id === id) ?? refuse('内容不存在或已下架', { errMsg: '内容不存在或已下架' }, 500)
}

function itemRow({ content, url, fans, likes, ...item }: SchoolItem, user?: User) {
  return { ...item, praise: likes + fans.size, is_praise: Number(Boolean(user && fans.has(user.no))) }
}

export default {
  guest: {
    getBu_index({ books, user }) {
      const { items } = schoolBooks(books)
      const module = (id: number, name: string, title: string, cid: number, style: number, count: number) => {
        const article = items.filter(each => each.cid === cid).slice(0, count).map(each => itemRow(each, user))
        return { id, name, title, jump_status: 1, cid, style, article }
      }
      return {
        title: '商学院', roll_status: 1, category: categories, grade_control: levels,
        roll_content: [
          { image: bannerPicture({ title: '每天十分钟', subtitle: '把小店开得更好', tone: 'orange', kind: 'tablet', height: 300 }) },
          { image: bannerPicture({ title: '直播训练营', subtitle: '一部手机就能开始', tone: 'purple', kind: 'camera', height: 300 }) },
        ],
        module: [
          module(1, '热门课程', '大家都在学', 11, 1, 5), module(2, '选品技巧', '少走弯路', 12, 2, 3), module(3, '社群运营', '让客户回来', 13, 3, 4),
        ],
      }
    },

    getBu_category({ params }) {
      const id = params.id('id')
      return { parent: { id: 1, name: categories.find(each => each.id === id)?.name ?? '全部课程' }, children: categories.map(({ id, name }) => ({ id, name })) }
    },

    getBu_list({ books, params, user }) {
      const [cid, word] = [params.id('cid', { or: undefined }), params.text('title', { or: '' })]
      const rows = schoolBooks(books).items.filter(each => (!cid || each.cid === cid) && matches(each.title, word))
      return { list: params.pageOf(rows, 10, 'page_size').map(each => itemRow(each, user)) }
    },

    getBu_getControl: () => ({ grade_control: levels }),

    getBu_detail(call) {
      const item = findItem(call)
      item.read++
      return {
        ...itemRow(item, call.user), publisher: '小店研究所', publisher_avatar: avatarPicture(12), content: item.content, url: item.url,
        share_url: `https://m.veloria.example/school/${item.id}`, share_content: '平台店主都在看的经验分享',
      }
    },
  },

  member: {
    postBu_share: call => void findItem(call).share++,

    postBu_praise(call) {
      const { fans } = findItem(call)
      if (call.params.choice('type', ['add', 'del']) === 'add') fans.add(call.user.no)
      else fans.delete(call.user.no)
    },
  },
} satisfies Service
