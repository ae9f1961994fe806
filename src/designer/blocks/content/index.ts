import type { Blocks } from '../../block'

export default {
  Blank: { view: () => import('./Blank.vue') },
  ListNav: { view: () => import('./ListNav.vue') },
  Notice: { view: () => import('./Notice.vue') },
  RichText: { view: () => import('./RichText.vue') },
  TitleBar: { view: () => import('./TitleBar.vue') },
} satisfies Blocks
