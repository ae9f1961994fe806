import type { Banner } from '../../pictures'
import { buttonCard, ground, head, numbered, page, slider, title, type Link, type Template } from './parts'

const listStyle = {
  screen_type: 1, bg_color: '#f6f5f3', padding_top: 8, padding_left_and_right: 12, padding: 10,
  border_radio_top: 12, border_radio_bottom: 12,
}

/** Links to the task hall and the user's own tasks, with the bounties below. */
export const tasks = (): Template => ({
  global: ground('#f6f5f3'),
  elements: numbered(
    8801,
    head('任务中心'),
    ...buttonCard('同城任务', [
      ['任务大厅', 'task', page('/task/unionTask/hall')],
      ['我的接单', 'briefcase', page('/task/unionMine/work')],
      ['发布任务', 'pen', page('/task/unionTask/unionType'), 'orange'],
      ['我的发布', 'orders', page('/task/unionMine/release'), 'purple'],
      ['临工入驻', 'mine', page('/task/unionMine/temporary'), 'red'],
    ]),
    ...buttonCard('达人创作', [
      ['抖音任务', 'play', page('/task/tiktok/index')],
      ['京东达人', 'pen', page('/creation/index/index'), 'red'],
      ['素材中心', 'movie', page('/creation/video/index')],
      ['达人会员', 'vip', page('/creation/vip/index')],
      ['联盟任务', 'game', page('/task/alliance/index'), 'blue'],
    ]),
    ['TitleBar', title('悬赏任务', ['悬赏记录', page('/task/broker/order')])],
    ['TaskSandBoxList', { content_style: listStyle }],
  ),
})

/** A page for a service that has only a list block and no home page of its own. */
const listPage = (firstId: number, name: string, banner: Banner, heading: string, orders: Link, block: string): Template => ({
  global: ground('#f6f5f3'),
  elements: numbered(
    firstId,
    head(name),
    ['ImageSlider', slider([[{ ...banner, height: 240 }, {}]], { margin_top: 10 })],
    ['TitleBar', title(heading, ['我的订单', orders])],
    [block, { content_style: listStyle }],
  ),
})

export const creditCards = () => listPage(
  8901, '信用卡', { title: '办卡赚佣金', subtitle: '自己办、推荐办都有奖励', tone: 'blue', kind: 'creditCard' },
  '热门卡片', page('/task/card/list'), 'TaskCreditCardList',
)

export const freeMeals = () => listPage(
  8951, '霸王餐', { title: '点外卖 返现金', subtitle: '先报名，再下单', tone: 'orange', kind: 'noodles' },
  '附近商家', page('/task/wikeyun/order'), 'WikeyunList',
)
