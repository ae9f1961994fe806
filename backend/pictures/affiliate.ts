import { drawBanner } from './banner'
import { bold, centred, disc, Pen, rect, stroke, text } from './paint'

/** One step of the link conversion guide: a mock phone screen with the button to tap. */
const step = (number: number, title: string, lines: string[], button: string) => () => {
  const pen = new Pen()
  return pen.picture(690, 520, rect(0, 0, 690, 520, 0, pen.slant('#fff1e6', '#ffdcc4')) + disc(70, 66, 34, '#ed6a0c') +
    text(String(number), 70, 80, 40, '#ffffff', `${centred} ${bold}`) + text(title, 122, 80, 36, '#8a3d0c', bold) +
    rect(70, 126, 550, 420, 30, '#ffffff') + lines.map((line, at) => text(line, 108, 190 + at * 54, 30, at ? '#9b938d' : '#3a332e')).join('') +
    rect(195, 382, 300, 76, 38, '#ed6a0c') + text(button, 345, 432, 32, '#ffffff', `${centred} ${bold}`) +
    stroke('M470 452l26 42 12-22 24-6z', '#3a332e', 6))
}

/** Banners of the affiliate marketplaces, and the link conversion guide. */
export const affiliate: Record<string, () => string> = {
  transfer_bannerone: step(1, '在购物App复制', ['宝贝太好了，快来看', 'https://m.tb.cn/h.5xk'], '复制链接'),
  transfer_bannertwo: step(2, '粘贴到这里', ['长按粘贴到此处', '支持多条链接'], '粘贴'),
  transfer_bannerthree: step(3, '转成自己的链接', ['智能转链', '共2条,成功2条'], '一键转换'),
  transfer_bannerfour: step(4, '分享赚返利', ['链接已复制', '好友下单 返利到账'], '分享'),
  suning: () => drawBanner({ title: '苏宁易购', subtitle: '领券下单 自购返利', tone: 'gold', kind: 'airFryer', height: 302 }),
  free_banner: () => drawBanner({ title: '新人免单', subtitle: '好物低至 1 元 补贴到账', tone: 'red', kind: 'fruit', height: 340 }),
}
