import { bold, centred, disc, group, lighter, oval, path, Pen, rect, stroke, text } from './paint'
import { coin, confetti } from './states'

const drawn = (width: number, height: number, draw: (pen: Pen) => string) => () => {
  const pen = new Pen()
  return pen.picture(width, height, draw(pen))
}

const pin = (pen: Pen, x: number, y: number, size: number, colour: string) => group(`translate(${x} ${y}) scale(${size})`,
  oval(0, 4, 26, 7, '#5a2a10', 'opacity=".22"'), path('M0 0C-52-58-38-116 0-116S52-58 0 0z', pen.slant(lighter(colour, 0.35), colour)), disc(0, -72, 17, '#ffffff'))

const house = (pen: Pen, x: number, width: number, height: number, colour: string) => rect(x, 640 - height, width, height, 8, pen.down(lighter(colour, 0.5), lighter(colour, 0.2))) +
  Array.from({ length: Math.floor((height - 30) / 44) }, (_, row) => [0.24, 0.62].map(at => rect(x + width * at - 7, 660 - height + row * 44, 16, 22, 4, '#ffffff', 'opacity=".65"')).join('')).join('')

/** Pictures of the regional agency: poster, agent page header, amounts card and area background. */
export const agency: Record<string, () => string> = {
  agent_bg: drawn(700, 860, pen => rect(0, 0, 700, 860, 0, pen.down('#ff8a45', '#ffa865', '#ffe0bd', '#fff6ec')) + disc(350, 330, 330, pen.glow('#fff3d0b0', '#fff3d000')) +
    text('成为区域代理', 350, 160, 60, '#ffffff', `${centred} ${bold}`) + text('一座城市的成长，有你一份', 350, 208, 28, '#ffffff', centred) + confetti(350, 380, 290, 140) +
    [[70, 84, 150], [160, 96, 250], [262, 84, 190], [352, 104, 300], [462, 82, 210], [550, 88, 140]].map(([x, width, height], at) => house(pen, x!, width!, height!, ['#f28a4b', '#f5a623', '#ef6d4a'][at % 3]!)).join('') +
    path('M0 640q350-46 700 0v220H0z', pen.down('#ffffff', '#fff6ec')) + pin(pen, 206, 430, 0.9, '#ef4f46') + pin(pen, 404, 350, 1.1, '#f2590d') + pin(pen, 584, 480, 0.7, '#f5a623') +
    [['专属区域', 130], ['订单分红', 350], ['半月结算', 570]].map(([words, x]) => rect(Number(x) - 92, 704, 184, 70, 35, '#fff0e2') + text(String(words), Number(x), 750, 30, '#b4551a', `${centred} ${bold}`)).join('')),
  agent_bg_one: drawn(750, 460, pen => rect(0, 0, 750, 460, 0, pen.slant('#e85a1c', '#f47a32', '#f99b4e')) + disc(660, 60, 240, pen.glow('#ffe9c060', '#ffe9c000')) + disc(60, 420, 150, '#ffffff', 'opacity=".07"') +
    stroke('M420 420C520 300 610 380 760 240M470 460C570 340 660 420 780 290', '#ffffff', 2, 'opacity=".3"')),
  agent_bg_two: drawn(700, 220, pen => rect(0, 0, 700, 220, 0, pen.slant('#fff6e2', '#ffe3b5', '#fbd194')) + disc(640, 20, 130, '#ffffff', 'opacity=".3"') + coin(pen, 646, 178, 30, -12) + coin(pen, 602, 206, 20, 14)),
  agent_bg_three: drawn(700, 190, pen => rect(0, 0, 700, 190, 0, pen.slant('#ffffff', '#fff5ea', '#ffe6cd')) + disc(620, 110, 120, '#ffffff', 'opacity=".5"') + pin(pen, 616, 156, 0.9, '#f47a32')),
}
