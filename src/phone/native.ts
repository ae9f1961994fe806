import type { Plugin } from '@capacitor/core'

/* A plugin answers to every property, "then" too, so no promise may carry one: each stands in a list. */
const registered = new Map<string, [unknown]>()

export const hasPlugin = async (name: string) => (await import('@capacitor/core')).Capacitor.isPluginAvailable(name)

/** Uses a plugin that only some packages bring. Null when this one lacks it, or when it refuses. */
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
