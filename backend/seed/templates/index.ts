import { festival } from './festival'
import { home } from './home'
import { listBlocks } from './listBlocks'
import { localLife } from './localLife'
import { mine } from './mine'
import { menuHome, menuTabs } from './menuHome'
import type { Template } from './parts'
import { storePages } from './stores'
import { tabBar } from './tabBar'
import { welfare } from './welfare'

export { menuHome }
export type { Template }

/** Templates by page type (16 home, 17 mine) or, for custom pages and menu tabs, by page type and template id; stores' pages by tag. */
export function seedTemplates(): Record<string, Template> {
  return {
    '16': home(), '17': mine(), '8/1': festival(), '8/2': welfare(), '8/3': listBlocks(), '8/4': localLife(),
    ...menuTabs(), ...storePages(), 'tabBar': tabBar(),
  }
}
