import type { SystemShare } from '../share'
import { ask } from './panel'

export default {
  async open({ summary, href }) {
    if (!navigator.share) {
      return ask({ title: '系统分享', text: [summary, href].filter(Boolean).join('\n'), choices: [['分享', true], ['取消', false]] })
    }
    return navigator.share({ text: summary, ...(href && { url: href }) }).then(() => true, () => false)
  },
  /** In a browser, this downloads the file. */
  async openFile({ path, name }) {
    Object.assign(document.createElement('a'), { href: path, download: name }).click()
    return true
  },
} satisfies SystemShare
