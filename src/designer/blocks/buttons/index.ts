import { shopsToo, type Blocks } from '../../block'

export default {
  ButtonGroup: { view: () => import('./ButtonGroup.vue'), hosts: shopsToo },
  CategoryButtonGroup: { view: () => import('./CategoryButtonGroup.vue') },
  DataButtonMpGroup: { view: () => import('./DataButtonMpGroup.vue') },
} satisfies Blocks
