import type { Pen } from '../paint'
import type { Tint } from '../tints'

/** Draws one thing in a field of 800 by 800, standing at a height of about 650. */
export type Drawing = (pen: Pen, tint: Tint) => string
