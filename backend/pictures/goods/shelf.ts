import type { Pen } from '../paint'
import type { Tint } from '../tints'

/** Draws one product on an 800 × 800 canvas, with its base at about y 650. */
export type Drawing = (pen: Pen, tint: Tint) => string
