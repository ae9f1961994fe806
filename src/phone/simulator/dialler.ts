import type { Dialler } from '../dialler'
import { ask } from './panel'

export default {
  dial: number => ask({ title: number, text: '正在呼叫…', choices: [['挂断', true]] }),
} satisfies Dialler
