/*
 * Gathers the client's start-up data in one object: payment choices, cancellation reasons, display
 * config, login rules, legal texts and the invitation. Each call builds the object anew and runs
 * the picture helpers and seedInvitation again, so replacing a field in one result doesn't show in
 * the next. The guide_page and version fields start out empty; guideSlides and newVersion in
 * start.ts have shapes that fit them.
 */
import { avatarPicture, bannerPicture, iconPicture, logoPicture } from '../pictures'
import { seedInvitation } from './invitation'
import { agreements } from './texts'

/** The operator's settings, which the client fetches at start-up. */
export function seedSettings() {
  // The casts on guide_page, skip_url and version widen the inferred return type. Without them a
  // strict compiler would infer never[] or undefined, and filling the fields in later would be a
  // type error. The spread of agreements copies one level: replacing an entry here leaves the
  // imported object alone, but a nested object would still be shared.
  return {
    payMethods: [
      { pay_type: 3, name: 'credit', title: '余额支付' },
      { pay_type: 2, name: 'wechat', title: '微信支付' },
      { pay_type: 1, name: 'alipay', title: '支付宝支付' },
    ],
    /** Reasons for cancelling an order. */
    closeReasons: ['不想要了', '商品选错了', '地址或电话填错了', '忘记使用优惠券', '其他原因'],
    config: {
      platform_project_name: 'Veloria',
      platform_project_logo: logoPicture('Veloria'),
      platform_tel: '400-800-1234',
      platform_status: 1,
      platform_close_tips: '系统维护中，请稍后再来',
      platform_use_q: 0,
      avatar: avatarPicture(0),
      integral: { name: '积分', icon: iconPicture('points') },
      empty_list: { image: iconPicture('empty'), text: '暂时没有数据哦~' },
      forbidden: { image: iconPicture('forbidden'), text: '暂无访问权限' },
      search_style: [
        { type: 99, status: 1, sort: 1, text: '商城' },
        { type: 98, status: 1, sort: 2, text: '本地生活' },
        { type: 1, status: 1, sort: 3, text: '淘宝' },
        { type: 2, status: 1, sort: 4, text: '京东' },
        { type: 3, status: 1, sort: 5, text: '拼多多' },
        { type: 4, status: 1, sort: 6, text: '唯品会' },
        { type: 97, status: 1, sort: 7, text: '供应链' },
      ],
      guide_page: [] as string[],
      adv: {
        screen: {
          status: 0,
          type: 1,
          manual: {
            ios_pic: bannerPicture({ title: '新春焕新季', subtitle: '全场好物 低至五折', tone: 'red', width: 750, height: 1624 }),
            android_pic: bannerPicture({ title: '新春焕新季', subtitle: '全场好物 低至五折', tone: 'red', width: 750, height: 1624 }),
            skip_time: 3,
            skip_text: '跳过',
            skip_type: 1,
            skip_position: 1,
            skip_url: [] as Record<string, unknown>[],
          },
        },
      },
    },
    /** The login methods and rules. */
    restriction: {
      wx_login_port: 'ios,android',
      apple_login_port: 'ios',
      mobile_login_port: 'ios,android',
      login_priority: 2,
      invite_control: 2,
      force_wechat_auth: 0,
    },
    /** The latest app version, offered as an update; undefined for no update. */
    version: undefined as Record<string, unknown> | undefined,
    agreements: { ...agreements },
    invitation: seedInvitation(),
  }
}
