import { describe, expect, it } from 'vitest'
import { handleSku, type Grouping } from './skus'

/** "M 红" has the first level M and the second 红. */
const skus = (...texts: string[]) => texts.map((text, index) => ({
  id: index + 1,
  spec_img: `${index + 1}.png`,
  spec_values: text.split(' ').map((spec_value, at) => ({ level: at + 1, spec_name: ['尺码', '颜色'][at]!, spec_value })),
}))

/** "M: 红 蓝" for a group and what is left of its SKUs. */
const told = (list: ReturnType<typeof skus>, grouping?: Grouping) => handleSku(list, grouping)
  .map(({ spec_value, childSku }) => `${spec_value}: ${childSku.map(sku => sku.spec_values.map(each => each.spec_value)).join(' ')}`)

describe('handleSku', () => {
  it.each<[string, string[], string[], Grouping?]>([
    ['two levels', ['M 红', 'M 蓝', 'L 红'], ['M: 红 蓝', 'L: 红']],
    ['one level', ['大', '小'], ['大: ', '小: ']],
    ['whole numbers first, rising', ['XL', '40', '038', '38'], ['38: ', '40: ', 'XL: ', '038: ']],
    ['the same word on both levels', ['黑 黑', '黑 白', '白 黑'], ['黑: 黑 白', '白: 黑']],
    ['by the last value', ['M 红', 'M 蓝', 'L 红'], ['红: M L', '蓝: M'], { byLast: true }],
    ['as listed', ['XL', '40', '38'], ['XL: ', '40: ', '38: '], { firstWins: true }],
  ])('%s', (_, list, groups, grouping) => {
    expect(told(skus(...list), grouping)).toEqual(groups)
  })

  it('takes the picture and the level of a group from its last SKU, or from its first', () => {
    const list = skus('M 红', 'L 红', 'M')
    expect(handleSku(list)[0]).toMatchObject({ spec_value: 'M', spec_img: '3.png', u_level: 1 })
    expect(handleSku(list, { firstWins: true })[0]).toMatchObject({ spec_value: 'M', spec_img: '1.png', u_level: 2 })
  })

  it('leaves the list as it is, and leaves out what has nothing to choose', () => {
    const list = [...skus('M 红'), { id: 9, spec_img: '', spec_values: [] }]
    const groups = told(list)
    expect(groups).toEqual(['M: 红'])
    expect(told(list)).toEqual(groups)
  })
})
