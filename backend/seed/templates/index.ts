import { festival } from './festival'
import { home } from './home'
import { listBlocks } from './listBlocks'
import { localLife } from './localLife'
import { mine } from './mine'
import { menuHome, menuTabs } from './menuHome'
import { creditCards, freeMeals, tasks } from './offers'
import { customPages, type Template } from './parts'
import { orders, schemes, services } from './services'
import { storePages } from './stores'
import { tabBar } from './tabBar'
import { welfare } from './welfare'

export { menuHome }
export type { Template }

const customTemplates: Record<keyof typeof customPages, () => Template> = {
  festival, welfare, listBlocks, localLife, services, schemes, orders, tasks, creditCards, freeMeals,
}

/** Templates by page type (16 home, 17 mine) or, for custom pages and menu tabs, by page type and template id; stores' pages by tag. */
export function seedTemplates(): Record<string, Template> {
  const custom = Object.entries(customTemplates).map(([name, template]) => [`8/${customPages[name as keyof typeof customPages]}`, template()])
  return { '16': home(), '17': mine(), ...Object.fromEntries(custom), ...menuTabs(), ...storePages(), 'tabBar': tabBar() }
}
