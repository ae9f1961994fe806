import { yuan } from '../../money'
import { bannerPicture, logoPicture } from '../../pictures'
import { ruleTexts } from '../../seed/texts'
import type { GuestCall, Service } from '../../server/call'
import { day, seconds, timeText } from '../../times'
import { fanBooks } from '../fans'
import { activityBooks } from './books'

/** The inviter's reward in cents, by the invitee's position: first to tenth, and so on. */
const tiers = [{ min: 1, max: 10, award: 500 }, { min: 11, max: 50, award: 800 }, { min: 51, max: 999, award: 1200 }]

/** The invitation campaign and its ranking. */
export const invitations: Service = {
  guest: {
    getLa_index(call) {
      const { campaign } = activityBooks(call.books)
      const own = inviteesOf(call)
      return {
        info: {
          name: '邀请有礼', h5_bg_color: '#FFEFE7', h5_btn_bg_color: '#FDDF6D', h5_btn_color: '#57141D', h5_btn_text: '立即邀请',
          h5_banner: bannerPicture({ title: '邀请赢现金', subtitle: '好友越多 奖励越高', tone: 'red', icon: 'envelope' }),
          share_title: '送你一份新人礼', share_desc: '注册下单，我们都有奖励', share_image: logoPicture('Veloria'), rules_text: ruleTexts.inviting,
          ...campaign, invite_count: own.length, invite_award: amount(call, own.reduce((sum, { award }) => sum + award, 0)),
        },
        award: tiers.map(({ award, ...range }) => ({ ...range, award: amount(call, award) })),
      }
    },

    postLa_rankList(call) {
      const { ranking } = activityBooks(call.books)
      if (!ranking) return []
      const { ends_at, starts_at, names } = ranking
      const reward = (place: number) => [888, 588, 288, 88, 88][place] ?? 18
      const board = (from: number) => names.slice(from, from + 8).map((nickname, place) => (
        { nickname, number: 96 - place * 9 - from, reward: reward(place), rank_type: 1 }
      ))
      const since = (days: number) => inviteesOf(call).filter(({ created_at }) => Date.now() - created_at < days * day).length
      return {
        current_list: board(0), period_list: board(4), time: seconds(ends_at), start_time: timeText(starts_at).slice(0, 10),
        end_time: timeText(ends_at).slice(0, 10), today_invite_num: since(1), yesterday_invite_num: since(2) - since(1), current_rank: 12,
        expected_awards: 18,
        activity_awards: [
          ...[0, 1, 2, 3].map(place => ({ rank: place + 1, reward: reward(place), rank_type: 1 })), { rank: 5, reward: '神秘礼盒', rank_type: 2 },
        ],
      }
    },
  },

  member: {
    getLa_userList: call => ({ list: call.params.pageOf(inviteesOf(call)).map(({ nickname, created_at, award }) => (
      { nickname, created_at: timeText(created_at), standard: Number(award > 0), award: amount(call, award) }
    )) }),
  },
}

/** The user's invitees. Only those who have bought something earn a reward. */
function inviteesOf({ books, user }: GuestCall) {
  const invitees = fanBooks(books).fans.filter(({ inviter }) => inviter === user?.uid)
  const buyers = invitees.filter(({ earned }) => earned.length).toSorted((a, b) => a.created_at - b.created_at)
  return invitees.map(fan => {
    const place = buyers.indexOf(fan) + 1
    return { nickname: fan.nickname, created_at: fan.created_at, award: tiers.findLast(({ min }) => place >= min)?.award ?? 0 }
  })
}

/** Points have no decimals. */
const amount = ({ books }: GuestCall, cents: number) => (activityBooks(books).campaign.award_type === 3 ? String(cents) : yuan(cents))
