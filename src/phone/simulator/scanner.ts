import type { Scanner } from '../scanner'
import { ask } from './panel'

export default {
  scan: () => ask<string | null>({
    title: '扫一扫',
    placeholder: '二维码或条形码的内容',
    choices: [['识别', text => text || null], ['取消', null]],
  }),
} satisfies Scanner
