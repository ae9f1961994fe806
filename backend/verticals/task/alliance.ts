/*
 * Offers guests a fixed list of partner tasks that can be sorted and opened as a web page. The
 * tasks are built once, when the module loads, and shared by all calls, so handlers must not
 * change them. A listed task's `taskId` is what the detail handler looks up.
 */
import { iconPicture } from '../../pictures'
import { refuse, type Service } from '../../server/call'
import { webPage } from '../../server/webPage'

/** Each project's icon and tasks: "task|yuan". */
const projects: Record<string, [icon: string, ...tasks: string[]]> = {
  轻记账本: ['wallet', '下载并注册|2.80', '连续记账三天|6.00'],
  晨读书屋: ['school', '注册并阅读十分钟|1.50', '首次开通会员|12.00'],
  慢城地图: ['location', '首次导航五公里|3.20'],
  野果生鲜: ['fresh', '新人首单满 19 元|9.90', '邀请好友下单|15.00'],
  桥头外卖: ['food', '新人首单|8.80'],
  星屿影城: ['movie', '注册领券|1.20', '购票一次|7.50'],
  暖屋家居: ['home', '浏览三分钟并收藏|0.80'],
  极光健身: ['gift', '完成首次打卡|2.00', '坚持打卡七天|10.00'],
  南风民宿: ['travel', '注册并完善资料|1.80', '首次入住|38.00'],
  拾光相册: ['task', '上传二十张照片|1.00'],
  青柠短剧: ['live', '观看五集|2.40', '连续观看三天|5.50'],
  安心药房: ['medicine', '注册并搜索药品|1.10', '首单满 29 元|11.00'],
}

/**
 * Ids and figures derive from positions, so inserting a project shifts those after it. The second
 * task of 晨读书屋 has project 1 and at 1: id LM8011, 11 hours, 250 applied, 175 completed, 132
 * remaining. A project may have at most ten tasks before ids collide.
 */
const tasks = Object.entries(projects).flatMap(([projectName, [icon, ...rows]], project) => rows.map((row, at) => {
  const [taskTitle, rewardPrice] = row.split('|') as [string, string]
  const taken = 60 + (project * 137 + at * 53) % 900
  return {
    taskId: `LM${8000 + project * 10 + at}`, taskIcon: iconPicture(icon), projectName, taskTitle, rewardPrice, hours: 1 + (project * 7 + at * 3) % 48,
    appliedNum: taken, completedNum: Math.round(taken * 0.7), remainNum: 12 + (project * 89 + at * 31) % 500,
  }
}))

/** The sort orders of the task list. The client sends the index. */
const orders: [name: string, (a: typeof tasks[number], b: typeof tasks[number]) => number][] = [
  ['推荐', () => 0], ['高佣', (a, b) => Number(b.rewardPrice) - Number(a.rewardPrice)], ['快速', (a, b) => a.hours - b.hours],
  ['热门', (a, b) => b.appliedNum - a.appliedNum],
]

/** Tasks that users do on the pages of an outside platform. */
export const alliance: Service = {
  guest: {
    postTa_TaskCategory: () => orders.map(([name], at) => ({ id: 20 + at, name })),
    // `toSorted` copies, so the shared list keeps its order, which 推荐 relies on: its comparator
    // returns 0 and the sort is stable. `hours` serves the sorting only and is removed from the
    // rows.
    postTa_TaskList: ({ params }) =>
      params.pageOf(tasks.toSorted(orders[params.integer('order_type', { min: 0, max: orders.length - 1 })]![1]), 10, 'page_size')
        .map(({ hours: _, ...task }) => task),
    postTa_TaskDetail({ params }) {
      const { taskId, taskTitle } = tasks.find(each => each.taskId === params.text('task_id')) ?? refuse('任务已结束')
      return `${webPage(taskTitle)}&task=${taskId}`
    },
  },
}
