import { lists, type Blocks } from '../../block'

export default {
  O2OShopList: { view: () => import('./O2OShopList.vue'), hosts: lists, paged: true },
  // The shops of a search or a category, below the page's own tabs.
  O2OShopSearchList: { view: () => import('./O2OShopList.vue'), hosts: ['slide'] },
  ProbeShopList: { view: () => import('./ProbeShopList.vue'), hosts: lists, paged: true },
  MovieList: { view: () => import('./MovieList.vue'), hosts: lists },
} satisfies Blocks
