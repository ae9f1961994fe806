import type { Blocks } from '../../block'

export default {
  FrontHeadA: { view: () => import('./FrontHeadA.vue'), hosts: ['head'] },
  O2ONav: { view: () => import('./O2ONav.vue'), hosts: ['head'] },
  CustomHead: { view: () => import('./CustomHead.vue'), hosts: ['custom'] },
  PersonalCenterHead: { view: () => import('./PersonalCenterHead.vue'), hosts: ['mine'] },
} satisfies Blocks
