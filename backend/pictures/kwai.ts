/*
 * Draws a white film camera on a slanting orange gradient and offers the same drawing under two
 * names, each call returning complete SVG source.
 */
import { disc, path, Pen, rect } from './paint'

/** A camera on orange. */
const camera = () => {
  const pen = new Pen()
  return pen.picture(200, 200, rect(0, 0, 200, 200, 44, pen.slant('#ff8a2b', '#ff4906')) + disc(78, 62, 22, '#ffffff') + disc(126, 58, 27, '#ffffff') +
    rect(50, 94, 84, 62, 18, '#ffffff') + path('M138 118l26-16q6-3 6 4v38q0 7-6 4l-26-16z', '#ffffff') + disc(78, 62, 10, '#ff5c12') + disc(126, 58, 13, '#ff5c12'))
}

export const kwai: Record<string, () => string> = { ks_logo: camera, ks_icon: camera }
