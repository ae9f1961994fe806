import type { Blocks } from '../../block'

export default {
  AdWindow: { view: () => import('./AdWindow.vue') },
  CustomerButton: { view: () => import('./CustomerButton.vue') },
  SuspendButton: { view: () => import('./SuspendButton.vue') },
} satisfies Blocks
