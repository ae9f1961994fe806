import { parseCents } from '../money'
import { anyColour, goodsPicture, type GoodsKind } from '../pictures'

/** Option values by option name; "10 斤装|31" costs 31 yuan extra. */
export type Options = Record<string, string[]>

export interface Choice {
  /** Surcharge in cents. */
  extra: number
  /** Index into the product's pictures. */
  picture: number
  spec_values: { level: number; spec_name: string; spec_value: string }[]
}

const isColour = (heading: string) => heading === '颜色' || heading === '色号'

/** Product pictures: one per colour option, and at least three. `n` varies the look among products of the same kind. */
export function picturesOf(kind: GoodsKind, n: number, options: Options = {}): string[] {
  const colours = Object.entries(options).find(([heading]) => isColour(heading))?.[1] ?? [anyColour(n)]
  return Array.from({ length: Math.max(3, colours.length) }, (_, at) => goodsPicture(kind, n + at, colours[at % colours.length]))
}

/** All combinations of option values; a single empty combination if there are no options. */
export function combine(options: Options): Choice[] {
  let choices: Choice[] = [{ extra: 0, picture: 0, spec_values: [] }]
  Object.entries(options).forEach(([spec_name, values], depth) => {
    choices = choices.flatMap(choice => values.map((value, n) => {
      const [spec_value = '', yuan = '0'] = value.split('|')
      return {
        extra: choice.extra + parseCents(yuan)!,
        picture: isColour(spec_name) ? n : choice.picture,
        spec_values: [...choice.spec_values, { level: depth + 1, spec_name, spec_value }],
      }
    }))
  })
  return choices
}
