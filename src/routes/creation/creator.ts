import { pictures } from '@/common/images'

/** The header of the account binding page, and the screenshots of its guide. */
export const creatorImages = pictures('20260101', 'shared', [
  'bg', 'dog', 'step_o_one', 'step_o_two', 'step_o_three', 'step_o_four', 'step_o_five', 'step_o_six',
])

/** The step-by-step guide to binding an account. */
export const stepOne = [
  {
    number: '1.', val: '1', name: '登录京东创作服务平台', desc: '在京东创作服务平台-京任务-个人主页 查看达人ID ，把达人ID提交一下 ',
    img: creatorImages.step_o_one,
  },
  { number: '1.', val: '1', name: '', desc: '京任务-个人主页查看达人ID ', img: creatorImages.step_o_two },
  { number: '1.', val: '2', name: '', desc: '把达人ID填写到平台，提交即可', img: creatorImages.step_o_three },
  { number: '2.', val: '', name: '平台会给会员发邀请码', desc: '在京东创作服务平台-消息中心', img: creatorImages.step_o_four },
  {
    number: '3.', val: '', name: '查看平台发送邀请详情', desc: '消息中心-消息列表可以看到平台邀请 会员的绑定信息-点击详情',
    img: creatorImages.step_o_five,
  },
  {
    number: '3.', val: '1', name: '同意平台绑定邀请', desc: '在消息详情，确定平台绑定信息， 会员操作完成，等待平台确定绑定即可',
    img: creatorImages.step_o_six,
  },
]

/** Status tabs for the creator's own orders (`Tabs`) and for the team's (`TabsTwo`). */
export const Tabs = [
  { name: '全部', type: '' }, { name: '未完成', type: '0' }, { name: '已完成', type: '1' }, { name: '已结算', type: '2' }, { name: '已失效', type: '-1' },
]
export const TabsTwo = [{ name: '全部', type: '' }, { name: '待结算', type: '1' }, { name: '已结算', type: '2' }]
