import type { Blocks } from '../../block'

export default {
  ImageSlider: { view: () => import('./ImageSlider.vue') },
  ImageSlider3D: { view: () => import('./ImageSlider3D.vue'), hosts: ['home', 'tab'] },
  Rubik: { view: () => import('./Rubik.vue') },
} satisfies Blocks
