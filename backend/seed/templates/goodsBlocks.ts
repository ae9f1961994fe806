import samples from '../../../src/designer/blocks/goods/samples'
import { ground, numbered, title, type Template } from './parts'

/** Every block of goods in each of its styles. The samples of the developers' page ask for their goods by these ids too. */
export const goodsBlocks = (): Template => ({
  global: ground('#f6f5f3'),
  elements: numbered(
    1,
    ['CustomHead', {
      content: { title_text: { key: 1, text: '商品组件', text_color: '#231f1c', font_weight: 2, font_size: 17, position: 2 } },
      element_style: { style: 1 },
      content_style: { bg_color: '#ffffff' },
    }],
    ...Object.entries(samples).flatMap(([key, settings]) => settings.flatMap((data, index): [string, Record<string, unknown>][] =>
      key === 'SlideCategoryMenu' ? [[key, data]] : [['TitleBar', title(`${key} ${index + 1}`)], [key, data]])),
  ),
})
