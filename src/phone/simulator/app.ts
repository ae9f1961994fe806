import type { Runtime } from '../app'
import { ask } from './panel'

export default {
  async quit() {
    await ask({ title: '应用已退出', choices: [['重新打开', undefined]] })
    // Without the fragment the client opens its entry page, as at a launch.
    history.replaceState(null, '', location.pathname + location.search)
    location.reload()
  },
  restart: async () => location.reload(),
} satisfies Runtime
