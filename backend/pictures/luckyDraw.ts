/*
 * Builds the lucky draw's two pictures from paint shapes and the coins, confetti and gift box
 * borrowed from the states. Every entry is a function without arguments, so nothing is drawn until
 * it is called.
 */
import { bold, centred, disc, group, path, Pen, rect, text } from './paint'
import { coin, confetti, giftBox } from './states'

const drawn = (width: number, height: number, draw: (pen: Pen) => string) => () => {
  const pen = new Pen()
  // The body is evaluated before picture runs, so its gradients are registered by the time the
  // definitions are written.
  return pen.picture(width, height, draw(pen))
}

/** The lucky draw's banner, and the title shown above a prize. */
export const luckyDraw: Record<string, () => string> = {
  draw_banner: drawn(750, 460, pen => [
    rect(0, 0, 750, 460, 0, pen.down('#ff7a45', '#f4502e')), disc(375, 260, 330, pen.glow('#ffe9a880', '#ffe9a800')), confetti(375, 240, 330, 170),
    group('translate(588 268) scale(.7)', giftBox(pen, '#ffb52e')), coin(pen, 470, 330, 24, -14), coin(pen, 692, 170, 20, 16),
    text('幸运大转盘', 48, 246, 66, '#ffffff', bold), text('好运一转就到', 52, 302, 30, '#fff1c9'),
  ].join('')),
  draw_win_title: drawn(400, 100, pen => [
    path('M20 22h360l-22 28 22 28H20l22-28z', pen.across('#ff8a3c', '#f4402e')), text('恭喜中奖', 200, 64, 40, '#ffffff', `${centred} ${bold}`),
  ].join('')),
}
