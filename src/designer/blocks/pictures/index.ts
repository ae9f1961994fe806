import { shopsToo, type Blocks } from '../../block'

export default {
  ImageSlider: { view: () => import('./ImageSlider.vue'), hosts: shopsToo },
  ImageSlider3D: { view: () => import('./ImageSlider3D.vue'), hosts: ['home', 'tab'] },
  Rubik: { view: () => import('./Rubik.vue'), hosts: shopsToo },
} satisfies Blocks
