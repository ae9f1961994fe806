import type { Blocks } from '../../registry'

export default {
  ImageSlider: { view: () => import('./ImageSlider.vue') },
} satisfies Blocks
