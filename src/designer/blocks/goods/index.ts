import { lists, type Blocks } from '../../block'

export default {
  GoodsGroup: { view: () => import('./GoodsGroup.vue'), hosts: lists },
  GoodsList: { view: () => import('./GoodsList.vue'), hosts: lists, paged: true },
  GoodsGroupShop: { view: () => import('./GoodsGroup.vue'), hosts: ['shop'] },
  GoodsListShop: { view: () => import('./GoodsList.vue'), hosts: ['shop'], paged: true },
  GoodsGroupSupplyChain: { view: () => import('./GoodsGroupSupplyChain.vue'), hosts: lists },
  GoodsListSupplyChain: { view: () => import('./GoodsListSupplyChain.vue'), hosts: lists, paged: true },
  TBKGoodsGroup: { view: () => import('./TBKGoodsGroup.vue'), hosts: lists },
  TBKGoodsList: { view: () => import('./TBKGoodsList.vue'), hosts: lists, paged: true },
  TBKGoodsListTwo: { view: () => import('./TBKGoodsListTwo.vue'), hosts: ['slide'] },
  ClassifyMenu: { view: () => import('./ClassifyMenu.vue'), hosts: lists, paged: true },
  // The home page and custom pages render its tabs and its list separately, so the block is only used in tabs.
  SlideCategoryMenu: { view: () => import('./SlideCategoryMenu.vue'), hosts: ['tab'], paged: true },
} satisfies Blocks
