import { parseCents } from '../money'

/** What can be chosen, by its heading; "10 斤装|31" costs 31 yuan more. */
export type Options = Record<string, string[]>

export interface Choice {
  /** In cents. */
  extra: number
  /** Which of the first heading's values it has: that is what its picture shows. */
  picture: number
  spec_values: { level: number; spec_name: string; spec_value: string }[]
}

/** Every combination of one value a heading; a single empty one when there are no headings. */
export function combine(options: Options): Choice[] {
  let choices: Choice[] = [{ extra: 0, picture: 0, spec_values: [] }]
  Object.entries(options).forEach(([spec_name, values], depth) => {
    choices = choices.flatMap(choice => values.map((value, n) => {
      const [spec_value = '', yuan = '0'] = value.split('|')
      return {
        extra: choice.extra + parseCents(yuan)!,
        picture: depth ? choice.picture : n,
        spec_values: [...choice.spec_values, { level: depth + 1, spec_name, spec_value }],
      }
    }))
  })
  return choices
}
