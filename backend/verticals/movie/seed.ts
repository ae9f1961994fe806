import { posterPicture } from '../../pictures'
import { seconds } from '../../times'

export interface Film {
  id: number
  film_name: string
  cover: string
  /** In seconds. */
  publishDate: number
  /** Out of 10; 0 if not rated yet. */
  score: number
  /** In minutes. */
  duration: number
  type: string
  director: string
  cast: string
  introduction: string
}

/** "name|score|minutes|type|director|cast|synopsis" */
const films = [
  '长夜有星|9.1|128|剧情/家庭|顾南舟|沈一诺 / 韩叙 / 梁秋|停电的那一晚，整条老街的人第一次走上屋顶。十七岁的天文社长用一台旧望远镜，让每家人看见了彼此。',
  '南方来信|8.4|112|爱情/剧情|林见微|苏晚棠 / 陆行舟|邮局搬迁前，她在夹层里发现二十年前没有寄出的信，收信人正是楼下修表的老人。',
  '山海之间|8.8|141|冒险|贺长风|程野 / 白露 / 老巴桑|地质队在高原失去联络，年轻的牧人带着一张手绘地图，沿着干涸的古河道去找他们。',
  '第七个夏天|7.9|104|青春|许愿|周小川 / 叶真|六个人约好每年夏天回到同一片海滩。第七年，只有她一个人到了，还有一封写给所有人的挑战书。',
  '霓虹失眠者|8.2|119|悬疑/犯罪|江彻|魏然 / 宋知夏 / 罗森|夜班电台接到一通求救电话，主持人发现对方描述的每一个路口，都是自己下班要走的路。',
  '雪线以上|8.6|133|剧情/运动|扎西顿珠|格桑 / 谢临|两代登山向导隔着二十年走同一条路线，一个为了上去，一个为了把人带下来。',
  '小镇月亮|0|98|动画/家庭|朱小满|（配音）童彤 / 老唐|月亮掉进了镇上的水塔，三个孩子必须在天亮之前把它送回去。',
  '深海邮局|0|116|科幻|闻远|季青 / 阿诺|海底科考站每天收到一封来自一百年后的信，直到有一天，信里写着站长的名字。',
  '追风的人|0|109|纪录|段北辰|高原风电站的工人们|跟拍风电工人的四个季节：塔筒里的年夜饭、八十米高处的日出，和一通总也打不完的视频电话。',
  '桂花巷 12 号|0|107|喜剧|钱多多|马小乐 / 余婶 / 丁一|巷子里最后一家理发店要关门，老主顾们轮流扮成新客人，演砸了一场又一场。',
  '无尽列车|0|125|动作/科幻|霍骁|凌霄 / 秦川 / 玛雅|一列不能停下的环形列车上，检票员发现自己每天核对的乘客名单，永远多出一个人。',
  '橘子海|0|101|爱情|唐予安|温岚 / 方既白|返乡种橘子的姑娘和来拍广告的导演，被一场台风困在了同一座码头。',
]

const day = 86_400

/** Some films have been running for weeks and others open soon. The last one opens in a month and is on presale. */
export function seedFilms(now = Date.now()): Film[] {
  const monthAhead = new Date(now)
  monthAhead.setMonth(monthAhead.getMonth() + 1)
  return films.map((line, at) => {
    const [film_name = '', score, duration, type = '', director = '', cast = '', introduction = ''] = line.split('|')
    return {
      id: at + 1, film_name, cover: posterPicture(film_name), score: Number(score), duration: Number(duration),
      type, director, cast, introduction,
      publishDate: at === films.length - 1 ? seconds(monthAhead.getTime()) : seconds(now) + (at * 4 - 18) * day,
    }
  })
}

export interface Cinema {
  id: number
  name: string
  /** The part of the address after the street. */
  house: string
  halls: Hall[]
}

const cinemas = [
  '星河影城（星汇店）|星汇城 5 楼', '大麦田国际影城|云汇广场 4 楼', '橙光电影公社|创意园 3 号库', '老城厢影院|和悦广场 6 楼', '春晓艺术影院|文化宫东侧',
  '巨浪巨幕影城|滨江天街 L5', '幕间影城|大学城商业街 2 楼', '云顶激光影城|海棠中心 8 楼', '木兰影院|老电影院旧址', '光年影城（西溪店）|水岸广场 3 楼',
  '蓝鲸影城|奥体生活广场 4 楼', '晨星国际影城|宝石广场 5 楼', '拾光影院|书城负一层', '镜湖台影城|百货大楼 7 楼', '海上花影城|湖畔天街 4 楼',
  '麦浪电影城|悦来广场 5 楼', '飞鸟影院|青年社区 1 楼', '麦垛影都|人民路 88 号', '九号放映厅|美术馆南门', '晴川影城|世纪广场 4 楼',
  '银杏影院|体育馆西侧', '北斗巨幕影城|会展中心 6 楼', '雨巷影院|古城步行街 21 号',
]

export interface Hall {
  name: string
  /** Row by row from the screen: "s" a seat, "LR" the halves of a couple's seat, "." a gap. */
  rows: readonly string[]
  /** The ticketing system's numbers for the first row and column. */
  origin: readonly [row: number, column: number]
  /** The hall's surcharge, in cents. */
  extra: number
}

const times = (count: number, row: string) => Array.from({ length: count }, () => row)
const side = (row: string) => `${row}..${row}`

const halls: Hall[] = [
  { name: '1号激光厅', origin: [1, 1], extra: 0, rows: ['.sssssss.', ...times(5, 'sssssssss'), 'LRLRLRLR.'] },
  {
    name: '3号全景声厅', origin: [0, 1], extra: 600,
    rows: [side('..sssss'), side('.ssssss'), ...times(3, side('sssssss')), side('.......'), ...times(4, side('sssssss')), side('.LRLRLR')],
  },
  {
    name: '5号巨幕厅', origin: [1, 1], extra: 1800,
    rows: [`....${'s'.repeat(24)}....`, ...times(4, `..${'s'.repeat(28)}..`), ...times(8, 's'.repeat(32)), '.'.repeat(32), ...times(3, 's'.repeat(32))],
  },
  { name: '7号情侣厅', origin: [3, 2], extra: 1000, rows: [...times(4, 'LRLR.LRLR'), 'LRLRLRLR.'] },
]

export const seedCinemas = (): Cinema[] => cinemas.map((line, at) => {
  const [name = '', house = ''] = line.split('|')
  return { id: 9001 + at, name, house, halls }
})
