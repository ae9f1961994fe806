import type { Clipboard } from '../clipboard'

/** Browsers prompt before a clipboard read. Allow that prompt only after a tap. */
async function mayRead(): Promise<boolean> {
  if (navigator.userActivation?.isActive) return true
  // Old phones: this throws there, and the clipboard can't be read.
  return (await navigator.permissions.query({ name: 'clipboard-read' as PermissionName })).state === 'granted'
}

export default {
  async read() {
    try {
      return (await mayRead()) ? await navigator.clipboard.readText() : undefined
    } catch {
      return undefined
    }
  },
  async write(text) {
    try {
      await navigator.clipboard.writeText(text)
      return true
    } catch {
      return false
    }
  },
} satisfies Clipboard
