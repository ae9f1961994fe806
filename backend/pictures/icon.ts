import { coloursOf } from './banner'
import { bold, centred, Pen, rect, text } from './paint'

export function drawIcon(name: string, tone: string): string {
  const pen = new Pen()
  const [deep, soft] = coloursOf(tone, name)
  return pen.picture(120, 120, rect(6, 6, 108, 108, 38, pen.slant(soft, deep)) + text(name.slice(0, 1).toUpperCase(), 60, 78, 52, '#ffffff', `${bold} ${centred}`))
}
