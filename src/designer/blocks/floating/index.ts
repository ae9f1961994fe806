import type { Blocks } from '../../block'

export default {
  AdWindow: { view: () => import('./AdWindow.vue'), floats: true },
  CustomerButton: { view: () => import('./CustomerButton.vue'), floats: true },
  SuspendButton: { view: () => import('./SuspendButton.vue'), floats: true },
} satisfies Blocks
