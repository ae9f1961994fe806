/*
 * Draws one of three tall detail pictures for a kind of goods: a large hero view, a magnified
 * close-up, or a small view above three selling points. The kind decides the colours, the drawing
 * and, through its shelf, the words; the number passed in decides the layout. The product is drawn
 * once and then placed by whichever layout is chosen.
 */
import { goods, shelfOf, type GoodsKind, type Shelf } from './goods'
import { bold, centred, darker, disc, group, lighter, numberOf, path, Pen, rect, stroke, text } from './paint'
import { tintOf } from './tints'

/**
 * Each point is a short name and its explanation. The type doesn't fix how many there are, but the
 * layouts count on three.
 */
interface Copy { title: string; line: string; points: [string, string][] }

/**
 * Keyed by shelf, so the compiler asks for an entry here whenever a shelf is added.
 */
const copies: Record<Shelf, Copy> = {
  digital: { title: '听见看见 更多精彩', line: '轻巧机身，一整天的好陪伴', points: [['持久续航', '充一次，用一整天'], ['快速连接', '开盖即连，稳定不断'], ['精工质感', '细腻触感，耐看耐用']] },
  home: { title: '把家过成喜欢的样子', line: '温润设计，融入每个角落', points: [['用料扎实', '日日使用，依旧如新'], ['简约百搭', '客厅卧室都合适'], ['轻松打理', '一擦即净，省心省力']] },
  beauty: { title: '肌肤自在 由内透亮', line: '轻盈质地，温和每一天', points: [['水润不黏', '轻轻一抹，即刻吸收'], ['温和配方', '日夜皆宜'], ['细腻质感', '使用时也是享受']] },
  clothing: { title: '舒适有型 自在出行', line: '亲肤面料，利落剪裁', points: [['柔软亲肤', '透气不闷，整天舒适'], ['立体剪裁', '上身利落显精神'], ['细密走线', '经穿耐洗不易变形']] },
  food: { title: '自然好味 新鲜到家', line: '产地直采，用心挑选', points: [['严选原料', '每一份都看得见'], ['新鲜直达', '下单后尽快发出'], ['精美包装', '自享送礼都体面']] },
  baby: { title: '温柔呵护 快乐成长', line: '圆润设计，贴心陪伴', points: [['圆润无棱角', '小手握着更安心'], ['亲肤材质', '柔软细腻'], ['易清洁', '妈妈省心，宝宝开心']] },
  sport: { title: '动起来 就现在', line: '专业手感，陪你突破', points: [['稳固防滑', '用力时更有底气'], ['轻便收纳', '居家外出都方便'], ['结实耐用', '经得起每次练习']] },
  appliances: { title: '一键开启 轻松生活', line: '省时省力，安静好用', points: [['智能控温', '火候刚刚好'], ['低噪运行', '不打扰家人休息'], ['可拆易洗', '用完一冲就干净']] },
  local: { title: '好店就在身边', line: '提前下单，到店即享', points: [['人气推荐', '街坊邻居都爱来'], ['新鲜现做', '看得见的用心'], ['随时可退', '未使用放心退']] },
  cards: { title: '一卡在手 方便随行', line: '线上办理，即刻可用', points: [['在线开通', '几分钟就办好'], ['用量清楚', '明细随时可查'], ['贴心服务', '有问题随时找客服']] },
}

/** The centre of the close-up, for goods where it isn't the middle of the picture. */
const focus: Partial<Record<GoodsKind, [number, number]>> = {
  headphones: [560, 430], earbuds: [400, 330], phone: [500, 290], lamp: [400, 300], kettle: [400, 340], chair: [360, 400], lipstick: [350, 290], serum: [400, 380], mask: [350, 420], bag: [400, 470],
  sneakers: [330, 500], coffee: [400, 450], nuts: [400, 440], tea: [360, 380], wine: [540, 420], dumbbell: [560, 470], vacuum: [540, 260], hairDryer: [480, 320], haircut: [470, 400], massage: [400, 420],
  barbecue: [400, 420], stroller: [380, 340], creditCard: [300, 420], phoneCard: [300, 420], giftCard: [340, 420],
}

export function drawDetail(kind: GoodsKind, n: number): string {
  const pen = new Pen()
  const tint = tintOf(kind)
  const { main, accent, wall } = tint
  const ink = darker(main, 0.68)
  const copy = copies[shelfOf(kind)]
  // The product uses the same pen that later wraps the whole picture, and its markup is kept as a
  // string that each layout can scale.
  const thing = goods[kind](pen, tint)
  const ground = rect(0, 0, 750, 900, 0, pen.down(lighter(wall, 0.6), wall, darker(wall, 0.07)))
  const heading = (title: string, line: string) => text(title, 375, 122, 52, ink, `${bold} ${centred}`) + text(line, 375, 174, 27, ink, `${centred} opacity=".66"`) + rect(347, 200, 56, 6, 3, main)
  // Kinds without an entry are magnified around 400,400.
  const [x, y] = focus[kind] ?? [400, 400]
  // The kind's number picks one of the three points as the close-up's heading, so an entry with
  // fewer could leave this undefined and throw, even for layouts that don't use it.
  const [title, line] = copy.points[numberOf(kind) % 3]!

  // Numbers wrap around: 3 gives the hero again and 4 the close-up. Everything else, such as 2 or
  // 5, falls to the list of points.
  switch (n % 3) {
    case 0:
      return pen.picture(750, 900, ground + disc(375, 540, 290, pen.down(lighter(accent, 0.55), lighter(accent, 0.82))) + path('M0 770c200-50 520-50 750 0v130H0z', lighter(wall, 0.45)) + heading(copy.title, copy.line) + group('translate(15 190) scale(.9)', thing))
    case 1: // A magnified close-up next to the whole product.
      // The focus point is moved to the lens centre at 290,500: for a lamp at 400,300 the shift is
      // -350,20, and 400 × 1.6 - 350 = 290. The small copy reuses that group, so it first undoes
      // the shift, then scales by .175, giving 1.6 × .175 = .28 overall. Its point 400,410 lands
      // on the small disc's centre at 582,712. The clip sits on the outer group, so the copy isn't
      // cut by the lens.
      return pen.picture(750, 900, ground + heading(title, line) + '<clipPath id="lens"><circle cx="290" cy="500" r="236"/></clipPath>' + disc(290, 512, 252, darker(wall, 0.2), 'opacity=".4"') + disc(290, 500, 250, '#ffffff') +
        `<g clip-path="url(#lens)">${rect(40, 250, 500, 500, 0, pen.slant(lighter(main, 0.8), lighter(main, 0.5)))}<g id="thing" transform="translate(${290 - x * 1.6} ${500 - y * 1.6}) scale(1.600)">${thing}</g></g>` +
        disc(582, 712, 134, '#ffffff') + disc(582, 712, 124, lighter(accent, 0.72)) + `<use href="#thing" transform="translate(${582 - 0.28 * 400} ${712 - 0.28 * 410}) scale(.175) translate(${x * 1.6 - 290} ${y * 1.6 - 500})"/>` + stroke('M470 330L560 290h110', main, 4) + disc(470, 330, 9, main) + text('细节可见', 676, 276, 26, ink, `${bold} text-anchor="end"`))
    default:
      // Rows start at 548, 656 and 764, so the last ends at 856. A fourth would run to 964, past
      // the bottom edge at 900.
      return pen.picture(750, 900, ground + heading('用心做好每一处', copy.line) + group('translate(185 190) scale(.475)', thing) +
        copy.points.map(([name, words], at) => group(`translate(50 ${548 + at * 108})`, rect(0, 0, 650, 92, 24, '#ffffff', 'opacity=".88"'), disc(54, 46, 27, pen.slant(lighter(main, 0.3), main)), stroke('M42 47l9 9 16-18', '#ffffff', 6), text(name, 104, 56, 30, ink, bold), text(words, 618, 55, 25, ink, 'text-anchor="end" opacity=".66"'))).join(''))
  }
}
