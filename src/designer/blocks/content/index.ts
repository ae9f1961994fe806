import { shopsToo, type Blocks } from '../../block'

export default {
  Blank: { view: () => import('./Blank.vue'), hosts: shopsToo },
  ListNav: { view: () => import('./ListNav.vue') },
  Notice: { view: () => import('./Notice.vue') },
  RichText: { view: () => import('./RichText.vue'), hosts: shopsToo },
  TitleBar: { view: () => import('./TitleBar.vue'), hosts: shopsToo },
} satisfies Blocks
