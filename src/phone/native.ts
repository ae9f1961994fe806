import type { Plugin } from '@capacitor/core'

/* A plugin proxy has every property, including "then", so a promise would treat it as a thenable. Each is wrapped in an array. */
const registered = new Map<string, [unknown]>()

export const hasPlugin = async (name: string) => (await import('@capacitor/core')).Capacitor.isPluginAvailable(name)

/** Calls an optional plugin. Null if this package lacks it or the call rejects. */
export async function withPlugin<Native, Result>(
  name: string, use: (plugin: Native & Plugin) => Promise<Result>,
): Promise<Result | null> {
  const { Capacitor, registerPlugin } = await import('@capacitor/core')
  if (!Capacitor.isPluginAvailable(name)) return null
  const [plugin] = registered.get(name) ?? [registerPlugin(name)]
  registered.set(name, [plugin])
  try {
    return await use(plugin as Native & Plugin)
  } catch (error) {
    console.warn(name, error)
    return null
  }
}
