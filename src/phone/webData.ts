import { withPlugin } from './native'

/** The package's own plugin. */
export interface WebDataPlugin {
  clear(): Promise<void>
}

/** Removes what web pages have stored on the phone, such as their logins. */
export async function forgetWebPages(): Promise<void> {
  if (__PHONE__) await withPlugin<WebDataPlugin, void>('WebData', plugin => plugin.clear())
}
