import type { Blocks } from '../../block'

export default {
  ImageSlider: { view: () => import('./ImageSlider.vue') },
} satisfies Blocks
