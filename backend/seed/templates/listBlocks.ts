import deals from '../../../src/designer/blocks/deals/samples'
import goods from '../../../src/designer/blocks/goods/samples'
import shops from '../../../src/designer/blocks/shops/samples'
import tasks from '../../../src/designer/blocks/tasks/samples'
import { ground, numbered, title, type Template } from './parts'

const { SlideCategoryMenu, ...goodsLists } = goods
/** Goods come first, because the samples on the developers' page request them by element id. Blocks that end a page come last. */
const samples: Record<string, object[]> = { ...goodsLists, ...shops, ...deals, ...tasks, SlideCategoryMenu }

/** A page with every list block in each of its styles. */
export const listBlocks = (): Template => ({
  global: ground('#f6f5f3'),
  elements: numbered(
    1,
    ['CustomHead', {
      content: { title_text: { key: 1, text: '列表组件', text_color: '#231f1c', font_weight: 2, font_size: 17, position: 2 } },
      element_style: { style: 1 },
      content_style: { bg_color: '#ffffff' },
    }],
    ...Object.entries(samples).flatMap(([key, settings]) => settings.flatMap((data, index): [string, Record<string, unknown>][] =>
      key === 'SlideCategoryMenu' ? [[key, { ...data }]] : [['TitleBar', title(`${key} ${index + 1}`)], [key, { ...data }]])),
  ),
})
