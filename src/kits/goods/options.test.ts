import { describe, expect, it } from 'vitest'
import { effectScope, shallowRef } from 'vue'
import { useOptions, type OptionsSettings } from './options'

/** "M 红" is M on the first level and 红 on the second; "M 红 0" is sold out. */
const skus = (...texts: string[]) => texts.map((text, index) => ({
  id: index + 1,
  spec_img: `${index + 1}.png`,
  stock: text.endsWith(' 0') ? 0 : 9,
  spec_values: text.replace(' 0', '').split(' ').map((spec_value, at) => ({ level: at + 1, spec_name: `第${at + 1}级`, spec_value })),
}))
type Sku = ReturnType<typeof skus>[number]

const offer = (list: Sku[], settings?: OptionsSettings<Sku>) => effectScope().run(() => useOptions(shallowRef(list), settings))!
type Offered = ReturnType<typeof offer>

const groupsOf = (...levels: string[]) => () => levels.map((texts, at) => ({ spec_name: `第${at + 1}级`, spec_values: texts.split(' ') }))

/** One string per level, like "M* L": the selected option has a star, sold-out ones are in brackets. */
const shown = ({ levels }: Offered) => levels.map(level =>
  level.options.map(({ text, chosen, soldOut }) => `${soldOut ? `(${text})` : text}${chosen ? '*' : ''}`).join(' '))
const tap = ({ levels }: Offered, text: string, depth = 0) => levels[depth]!.options.find(each => each.text === text)!.choose()

describe('options', () => {
  it.each<[string, string[], string[], OptionsSettings<Sku>?]>([
    ['one level', ['大', '小 0'], ['大* (小)']],
    ['two levels', ['M 红', 'M 蓝', 'L 红'], ['M* L', '红* 蓝']],
    ['three levels', ['M 红 长', 'M 红 短', 'M 蓝 长', 'L 蓝 短'], ['M* L', '红* 蓝', '长* 短']],
    ['whole numbers first, ascending', ['XL', '40', '038', '38'], ['38* 40 XL 038']],
    ['as listed', ['XL', '40', '38'], ['XL* 40 38'], { asListed: true }],
    ['the same word on both levels', ['黑 黑', '黑 白', '白 黑'], ['黑* 白', '黑* 白']],
    ['the last level first', ['M 红', 'M 蓝', 'L 红'], ['红* 蓝', 'M* L'], {
      read: ({ stock, spec_values }) => ({ stock, values: [...spec_values].reverse() }),
    }],
    ['none', [], []],
  ])('%s', (_, list, levels, settings) => {
    expect(shown(offer(skus(...list), settings))).toEqual(levels)
  })

  it('select the first matching SKU for each choice, without mutating the SKUs', () => {
    const list = skus('M 红 0', 'M 蓝', 'L 绿 0', 'L 红')
    const before = structuredClone(list)
    const options = offer(list)
    tap(options, '蓝', 1)
    tap(options, 'L')
    expect(shown(options)).toEqual(['M L*', '(绿)* 红'])
    tap(options, '红', 1)
    expect(options.sku).toBe(list[3])
    options.reset()
    expect(options.sku).toBe(list[0])
    expect(list).toEqual(before)
  })

  it('use the picture of their last SKU, or of their first with asListed', () => {
    const list = skus('M 红', 'L 红', 'M 蓝')
    expect(offer(list).levels[0]!.options[0]!.picture).toBe('3.png')
    expect(offer(list, { asListed: true }).levels[0]!.options[0]!.picture).toBe('1.png')
  })

  it('from explicit groups keep the other levels, and reject a combination that has no SKU', () => {
    const options = offer(skus('M 蓝', 'L 蓝', 'L 红', 'L 红'), { groups: groupsOf('M L', '红 蓝') })
    expect(shown(options)).toEqual(['M* L', '(红) 蓝*'])
    tap(options, '红', 1)
    expect(options.sku?.id).toBe(1)
    tap(options, 'L')
    expect(shown(options)).toEqual(['M L*', '红 蓝*'])
    tap(options, '红', 1)
    expect(options.sku?.id).toBe(4)
  })

  it.each<[string, string[], string[], string[]]>([
    ['all of them', ['标准 无', '豪华 耳机'], ['标准* 豪华', '无* 耳机'], ['标准 豪华*', '无 耳机*']],
    ['as few as possible', ['标准 无 白', '豪华 耳机 白', '豪华 耳机 黑'], ['标准* 豪华', '无* 耳机', '白* 黑'], ['标准 豪华*', '无 耳机*', '白* 黑']],
    ['to what is in stock', ['标准 无', '豪华 耳机', '豪华 音箱 0'], ['标准* 豪华', '无* 耳机 (音箱)'], ['标准 豪华*', '无 耳机* (音箱)']],
    ['past a sold-out SKU', ['标准 无', '标准 耳机 0', '豪华 耳机'], ['标准* 豪华', '无* (耳机)'], ['(标准) 豪华*', '无 耳机*']],
    ['none, if no SKU has the option', ['标准 无'], ['标准* (豪华)', '无*'], ['标准* (豪华)', '无*']],
  ])('from explicit groups change others that they don\'t go with: %s', (_, list, before, after) => {
    const options = offer(skus(...list), { groups: groupsOf(...before.map(level => level.replace(/[*()]/g, ''))) })
    expect(shown(options)).toEqual(before)
    tap(options, '豪华')
    expect(shown(options)).toEqual(after)
  })

  it.each([
    ['also if another SKU has it, further away', ['M 蓝 长', 'L 蓝 长', 'L 红 长', 'XL 红 短']],
    ['also from a sold-out SKU', ['M 蓝 长 0', 'L 蓝 长', 'L 红 长']],
    ['also if the supplier reports no stock per SKU', ['M 蓝 长 0', 'L 蓝 长 0', 'L 红 长 0']],
  ])('from explicit groups reject one that two taps lead to, %s', (_, list) => {
    const options = offer(skus(...list), { groups: groupsOf('M L XL', '蓝 红', '长 短') })
    tap(options, '红', 1)
    expect(options.sku?.id).toBe(1)
    tap(options, 'L')
    tap(options, '红', 1)
    expect(options.sku?.id).toBe(3)
  })

  it('from explicit groups lead to a SKU that differs from all others in two of them, and away from it', () => {
    const options = offer(skus('标准 无 白', '标准 耳机 黑', '豪华 无 黑', '豪华 耳机 黑', '豪华 耳机 白'), {
      groups: groupsOf('标准 豪华', '无 耳机', '黑 白'),
    })
    tap(options, '豪华')
    expect(options.sku?.id).toBe(5)
    tap(options, '无', 1)
    expect(options.sku?.id).toBe(1)
  })

  it('of goods without any start with their first SKU', () => {
    const list = skus('A', 'B')
    expect(offer(list, { groups: () => [], read: ({ stock }) => ({ stock, values: [] }) }).sku).toBe(list[0])
  })
})

it.each([
  [{}, [1, 9999, 1]],
  [{ least: '0', most: '' }, [1, 9999, 1]],
  [{ least: 3, most: '10', step: 5 }, [3, 8, 5]],
])('quantity range for the limits %o', (limits, [least, most, step]) => {
  const options = offer(skus('M'), { limits: () => limits })
  expect(options.range).toEqual({ least, most, step })
  expect(options.quantity).toBe(least)
})
