import { lists, type Blocks } from '../../block'

export default {
  MeiTuanList: { view: () => import('./MeiTuanList.vue'), hosts: lists, paged: true },
  WikeyunList: { view: () => import('./WikeyunList.vue'), hosts: lists, paged: true },
} satisfies Blocks
