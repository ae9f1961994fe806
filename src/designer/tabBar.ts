import { ref, type Ref } from 'vue'
import { insist, joined, type ReplyEnvelope } from '@/api'
import { takeAhead } from '@/api/ahead'
import type { PageLink } from '@/common/links'
import { useEventually } from '@/common/loaded'
import { storage } from '@/phone/storage'
import home from '@/static/tabs/home.svg'
import homeActive from '@/static/tabs/homeac.svg'
import mine from '@/static/tabs/my.svg'
import mineActive from '@/static/tabs/myac.svg'
import { onPageLoad, type Page } from '@/stack/page'
import { homeRoute } from '@/stack/pages'
import { setTabBarItem, showTabBar } from '@/stack/tabBar'
import type { IconRecord } from './OperatorIcon.vue'
import { listOf, parseSettings, type Numeral } from './settings'
import { tabBarFields } from './template'

/** The operator's tab bar, which replaces the client's two default tabs. */
export interface TabBarDesign {
  content?: { content_arr?: TabBarButton[] }
  content_style?: {
    bg_color?: string
    line_color?: string
    text?: { text_default_color?: string; text_checked_color?: string }
  }
}

export interface TabBarButton {
  btn_text?: string
  link?: PageLink
  /** 2: raised above the bar. */
  extrude?: Numeral
  /** `key` 1 shows the icon, others the pictures. */
  btn_type?: {
    key?: Numeral
    icon?: IconRecord
    checked_color?: string
    default_color?: string
    active_image?: { url?: string }
    default_image?: { url?: string }
  }
}

/** Cached until the next launch. "-1" means that the operator has no tab bar. */
const stored = () => storage.get<TabBarDesign | '-1'>('platformBar')

export function tabBarDesign(): TabBarDesign | undefined {
  const design = stored()
  return design && design !== '-1' ? design : undefined
}

const customRoute = 'pages/custom/custom'
const templateOf = (params: unknown) => (params as { template_id?: string | number } | null | undefined)?.template_id

function leadsTo(page: Page, { url, params }: PageLink): boolean {
  if (page.route !== customRoute) return String(url ?? '').includes(page.route)
  const template = templateOf(params)
  return url === `/${customRoute}` && template !== undefined && String(template) === String(templateOf(page.query.json('params')))
}

/** The buttons of the operator's tab bar, and which of them leads to this page: the last one that does, or -1. */
export function tabBarOn(page: Page) {
  // The first button always links to the home page.
  const buttons = listOf(tabBarDesign()?.content?.content_arr).map((button, index) =>
    (index ? button : { ...button, btn_text: button.btn_text || '首页', link: { ...button.link, url: `/${homeRoute}` } }))
  return { buttons, tabIndex: buttons.findLastIndex(({ link }) => link && leadsTo(page, link)) }
}

type TabBarReply = { global?: { data?: string } } | null

function readDesign({ code, data }: ReplyEnvelope<TabBarReply>): TabBarDesign | '-1' {
  if (code !== 200) return '-1'
  try {
    return parseSettings(data?.global?.data ?? '') as TabBarDesign | undefined ?? '-1'
  } catch {
    return '-1'
  }
}

/** True until the backend has said that the operator has no tab bar. */
export const barExpected = ref(true)

/** Fetches and caches the operator's tab bar. Resolves with whether there is one. */
async function fetchTabBar(): Promise<boolean> {
  const reply = await insist(() => takeAhead<TabBarReply>('getMpTabBar', tabBarFields)
    ?? joined<TabBarReply>('get', 'getMpTabBar', tabBarFields, { warning: false }))
  if (!reply) return false
  storage.set('platformBar', readDesign(reply))
  return (barExpected.value = Boolean(tabBarDesign()))
}

/** Shows the default tab bar on the two tab pages, for operators without their own. */
export function showOwnTabBar(): void {
  setTabBarItem(0, { text: '首页', icon: home, selectedIcon: homeActive })
  setTabBarItem(1, { text: '我的', icon: mine, selectedIcon: mineActive })
  showTabBar()
}

/** Fetches the operator's tab bar, retrying until it is known whether there is one. */
export function useTabBarSearch({ onNone = () => {} } = {}) {
  const barFlag = ref(Boolean(tabBarDesign()))
  const look = useEventually(async () => {
    if (stored()) {
      barFlag.value = Boolean(tabBarDesign())
      return 'come'
    }
    barFlag.value = await fetchTabBar()
    if (!barFlag.value) onNone()
    return stored() ? 'come' : 'lost'
  })
  return { barFlag, look }
}

/** For pages that may show the operator's tab bar. Returns `barFlag` for `<TabBar v-if="barFlag" />`. */
export function useTabBarHost({ wait = 0, onNone = () => {} } = {}): Ref<boolean> {
  const { barFlag, look } = useTabBarSearch({ onNone })
  onPageLoad(async () => {
    if (!stored() && wait) await new Promise(resolve => setTimeout(resolve, wait))
    await look()
  })
  return barFlag
}
