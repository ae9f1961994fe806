/*
 * Draws the header, the mascot and the six guide screens of the account binding page as SVG. One
 * helper turns a size and a drawing function into a picture made on demand, and the guide screens
 * go through a second helper that lays out a title, rows and an optional button. The screens
 * differ only in their words and in which row is marked.
 */
import { bold, centred, disc, group, oval, path, Pen, rect, stroke, text } from './paint'

/**
 * The drawing runs when the returned function is called, with a fresh pen each time, so two
 * pictures never share one.
 */
const drawn = (width: number, height: number, draw: (pen: Pen) => string) => () => {
  const pen = new Pen()
  return pen.picture(width, height, draw(pen))
}

/** One step of the account binding guide: a mock screen with a title and a few rows, one of them highlighted. */
const screen = (title: string, lines: string[], marked: string, button = '') => drawn(960, 540, pen =>
  rect(0, 0, 960, 540, 0, pen.slant('#fff1e8', '#ffe1d2')) + rect(130, 44, 700, 540, 30, '#ffffff') + rect(130, 44, 700, 84, 30, '#e8432c') + rect(130, 90, 700, 40, 0, '#e8432c') +
  text(title, 480, 100, 34, '#ffffff', `${centred} ${bold}`) +
  lines.map((line, at) => {
    // Rows start at 160, 248, 336 and 424 and are 72 high. A screen with a button can hold three
    // rows at most, because the button starts at 440 and a fourth row would lie under it.
    const y = 160 + at * 88
    // The mark is found by exact text, including double spaces, so a row reworded without its mark
    // loses the highlight. Two equal rows would both light up, and a mark that equals no row
    // highlights nothing.
    const here = line === marked
    // The outline retraces the row's rounded box, from x 164 to 796 with corners of 12, so it
    // needs changing whenever the box does.
    return rect(164, y, 632, 72, 12, here ? '#fff3ea' : '#f6f5f3') + (here ? stroke(`M176 ${y}h608q12 0 12 12v48q0 12-12 12H176q-12 0-12-12v-48q0-12 12-12z`, '#ed6a0c', 4) : '') +
      disc(202, y + 36, 14, here ? '#ed6a0c' : '#d8d2cd') + text(line, 234, y + 46, 28, here ? '#b4460a' : '#5c5550', here ? bold : '')
  }).join('') + (button && rect(330, 440, 300, 68, 34, '#ed6a0c') + text(button, 480, 484, 30, '#ffffff', `${centred} ${bold}`)))

/** The header and the guide of the page where creators bind their accounts. */
export const creator: Record<string, () => string> = {
  bg: drawn(750, 480, pen => rect(0, 0, 750, 480, 0, pen.slant('#c9261b', '#ea4a2c', '#f98a4b')) + disc(600, 300, 280, pen.glow('#ffe3a870', '#ffe3a800')) + disc(40, 430, 150, '#ffffff', 'opacity=".07"') +
    stroke('M380 480C480 330 600 420 770 250M430 480C530 380 640 460 780 300', '#ffffff', 2, 'opacity=".3"')),
  dog: drawn(400, 400, pen => oval(200, 368, 120, 18, '#5a1008', 'opacity=".25"') + path('M112 360q-10-150 88-150t88 150z', pen.down('#ffffff', '#e6e9ee')) +
    path('M96 92q-54 20-40 118 44 10 62-50zM304 92q54 20 40 118-44 10-62-50z', '#c9ced8') + oval(200, 150, 112, 98, pen.down('#ffffff', '#eef0f4')) +
    disc(160, 142, 13, '#2b2730') + disc(240, 142, 13, '#2b2730') + disc(164, 138, 4, '#ffffff') + disc(244, 138, 4, '#ffffff') + oval(200, 178, 18, 13, '#2b2730') + stroke('M176 202q24 24 48 0', '#2b2730', 6) +
    rect(140, 238, 120, 20, 10, '#e8432c') + disc(200, 262, 14, '#ffcf5c') + group('translate(200 316)', rect(-46, -24, 92, 56, 12, '#e8432c'), path('M-12-12l28 16-28 16z', '#ffffff'))),
  step_o_one: screen('创作服务平台', ['内容管理', '京任务', '数据中心', '消息中心'], '京任务'),
  step_o_two: screen('个人主页', ['达人昵称  小满的好物', '达人ID  1001728394', '粉丝  1.2 万'], '达人ID  1001728394'),
  step_o_three: screen('绑定达人账号', ['达人ID  1001728394'], '达人ID  1001728394', '提交'),
  step_o_four: screen('创作服务平台', ['内容管理', '京任务', '数据中心', '消息中心'], '消息中心'),
  step_o_five: screen('消息中心', ['系统通知', '平台邀请您绑定  点击详情', '活动消息'], '平台邀请您绑定  点击详情'),
  step_o_six: screen('消息详情', ['平台邀请您绑定达人账号', '达人ID  1001728394'], '', '同意'),
}
