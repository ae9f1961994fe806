/*
 * Makes up the short-video accounts and tasks that the books start with, and the profile behind a
 * shared link. A profile is computed from the code in the link, so nothing has to be stored to
 * recognise it again. Seeded accounts go through the same functions as newly bound ones.
 */
import { testUser } from '../../seed/users'
import { hour } from '../../times'

/** An account of the short-video app, bound to a user. */
export interface VideoAccount {
  user: string
  dy_uid: string
  sec_uid: string
  dy_nickname: string
  dy_username: string
  /** The shared link used for binding. */
  share_url: string
}

export interface VideoTask {
  task_id: string
  user: string
  dy_uid: string
  /** 1 like, 2 follow. */
  type: 1 | 2
  task_url: string
  /** In cents and in hundredths of points. */
  self_price: number
  self_point: number
  gained_at: number
  submitted_at?: number
  /** 0 submission failed, 1 pending, 2 accepted, 3 not found in the app. */
  status?: 0 | 1 | 2 | 3
  settled_at?: number
}

const names = ['小满的日常', '山里来信', '阿屿爱做饭', '一只橘猫', '晚风电台', '木子手作', '跟着云走', '老街修表匠']

/**
 * A hash from 0 to 999,999,999: starting at 7, the text "a" gives 7 * 31 + 97 = 314. The remainder
 * is taken at each letter, which keeps the sum within exact integers.
 */
const numberOf = (text: string) => [...text].reduce((sum, letter) => (sum * 31 + letter.charCodeAt(0)) % 1e9, 7)

/** The profile behind a shared link; undefined if it isn't a profile link. */
export function profileOf(share_url: string) {
  // The pattern isn't anchored, so a link inside a longer shared text is found too. The same code
  // gives the same uid each time, and the check for accounts that are already bound depends on
  // this.
  const [, code] = /https:\/\/v\.douyin\.com\/([\w-]+)/.exec(share_url) ?? []
  if (!code) return undefined
  const number = numberOf(code)
  return { uid: String(60_000_000_000 + number), sec_uid: `MS4wLjABAAAA${code}${number.toString(36)}`, nickname: names[number % names.length]!, username: `dy${number % 1e7}` }
}

/**
 * The link must have been recognised before, because the missing profile isn't handled here.
 */
export function accountOf(user: string, share_url: string): VideoAccount {
  const { uid, sec_uid, nickname, username } = profileOf(share_url)!
  return { user, share_url, dy_uid: uid, sec_uid, dy_nickname: nickname, dy_username: username }
}

export const seedAccounts = () => ['xiaoman01', 'shanli88'].map(code => accountOf(testUser.no, `https://v.douyin.com/${code}/`))

const people = [testUser.no, '100003', testUser.no, '100004', testUser.no, '100005']

/**
 * Newest first, 3.7 hours apart. The tasks carry the uid of the first account, also those of other
 * users, so that account must exist.
 */
export const seedVideoTasks = ([account]: VideoAccount[]) => Array.from({ length: 44 }, (_, at): VideoTask => {
  const gained_at = Date.now() - at * 3.7 * hour - 60_000
  // The newest task is pending, so there is one to settle; the others repeat a pattern of seven
  // states.
  const status = at ? ([2, 2, 2, 3, 2, 0, 2] as const)[at % 7]! : 1
  const type = at % 3 ? 1 : 2
  return {
    task_id: `DY${2026_3300 - at}`, user: people[at % people.length]!, dy_uid: account!.dy_uid, type, task_url: `snssdk1128://aweme/detail/${7_300_000 + at}`,
    self_price: at % 5 === 4 ? 0 : type * 12, self_point: at % 2 ? 0 : 5_00, gained_at, submitted_at: gained_at + 60_000, status,
    settled_at: status === 2 && at > 9 ? gained_at + 24 * hour : undefined,
  }
})

export const guide = {
  task_home: '<p><b>1.</b> 打开抖音，点击右下角「我」。</p><p><b>2.</b> 点击右上角菜单，选择「我的二维码」。</p><p><b>3.</b> 点击「分享」，再点「复制链接」。</p><p><b>4.</b> 回到这里，点击「粘贴」。</p>',
  task_step: '<p><b>1.</b> 选择任务类型，获取任务。</p><p><b>2.</b> 点击「跳转APP」，在抖音里完成点赞或关注。</p><p><b>3.</b> 停留 5 秒以上再回来，点击「提交订单」。</p><p><b>4.</b> 平台核实后，佣金自动到账。</p>',
  task_skill: '<p>抖音里登录的账号要和任务账号一致。</p><p>关注后 <b>7 天内</b>不要取消，否则佣金会被扣回。</p><p>每天完成 30 单以内，账号更安全。</p>',
}
