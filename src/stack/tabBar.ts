import { shallowReactive } from 'vue'
import { homeRoute, mineRoute } from './pages'

export interface TabBarItem {
  route: string
  text: string
  icon: string
  selectedIcon: string
}

/** The tab bar of the two tab pages. It has no labels or icons until a page sets them. */
export const tabBar = shallowReactive({
  visible: false,
  items: [homeRoute, mineRoute].map((route): TabBarItem => ({ route, text: '', icon: '', selectedIcon: '' })),
})

export function setTabBarItem(index: 0 | 1, item: Partial<Omit<TabBarItem, 'route'>>) {
  tabBar.items = tabBar.items.map((known, at) => (at === index ? { ...known, ...item } : known))
}

export const showTabBar = () => void (tabBar.visible = true)
export const hideTabBar = () => void (tabBar.visible = false)
