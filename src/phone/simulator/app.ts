import type { Runtime } from '../app'
import { ask } from './panel'

export default {
  async quit() {
    await ask({ title: '应用已退出', choices: [['重新打开', undefined]] })
    // Without its fragment the address opens the first page, as a launch does.
    history.replaceState(null, '', location.pathname + location.search)
    location.reload()
  },
  restart: async () => location.reload(),
} satisfies Runtime
