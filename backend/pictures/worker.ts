/*
 * Builds SVG scenes as strings, each drawn only when its function is called; the banner is
 * composed here, while the other two entries reuse pictures from opening.
 */
import { opening } from './opening'
import { disc, group, oval, path, Pen, rect, stroke } from './paint'
import { coin, parcel } from './states'

/**
 * Drawn around x = 0 for the caller to place: translate(590 150) puts its base, y 150, at 300 of
 * the banner's 340. Later shapes cover earlier ones, so the hair must follow the face.
 */
const person = (pen: Pen) => oval(0, 150, 96, 12, '#7a2a10', 'opacity=".2"') + path('M-78 150c0-70 30-104 78-104s78 34 78 104z', pen.slant('#ffffff', '#ffe3cf')) +
  disc(0, -4, 46, '#f7c8a2') + path('M-48-12c0-36 20-54 48-54s48 18 48 54c-30-14-66-14-96 0z', '#3b2a24') + stroke('M-18 50l18 22 18-22', '#f2590d', 8)

/** Pictures of the pages where users apply to become task workers. */
export const worker: Record<string, () => string> = {
  worker_banner() {
    const pen = new Pen()
    return pen.picture(750, 340, rect(0, 0, 750, 340, 0, pen.slant('#ff7a3c', '#ff9a4f', '#ffc27a')) + disc(610, 180, 230, pen.glow('#fff3d680', '#fff3d600')) +
      path('M0 340v-60c190-60 330 40 500-10s180-40 250-20v90z', '#ffffff', 'opacity=".16"') + group('translate(590 150)', person(pen)) +
      group('translate(496 250) scale(.42)', parcel(pen)) + coin(pen, 694, 96, 22, 14) + coin(pen, 480, 92, 17, -12))
  },
  worker_front: opening.img_two_bg!,
  worker_back: opening.img_three_bg!,
}
