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
import { onPageLoad } from '@/stack/page'
import { setTabBarItem, showTabBar } from '@/stack/tabBar'
import type { IconRecord } from './OperatorIcon.vue'
import type { Numeral } from './settings'
import { tabBarFields } from './template'

/** The operator's own bar of buttons, in place of the client's two tabs. */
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

/** Kept until the next launch; "-1" says that the operator has none. */
const stored = () => storage.get<TabBarDesign | '-1'>('platformBar')

export function tabBarDesign(): TabBarDesign | undefined {
  const design = stored()
  return design && design !== '-1' ? design : undefined
}

type TabBarReply = { global?: { data?: string } } | null

function readDesign({ code, data }: ReplyEnvelope<TabBarReply>): TabBarDesign | '-1' {
  if (code !== 200) return '-1'
  try {
    return JSON.parse(data?.global?.data ?? '') as TabBarDesign || '-1'
  } catch {
    return '-1'
  }
}

/** Whether there may be such a bar: until the backend has said no. */
export const barExpected = ref(true)

/** Asks for the operator's bar and keeps it; answers whether there is one. */
async function fetchTabBar(): Promise<boolean> {
  const reply = await insist(() => takeAhead<TabBarReply>('getMpTabBar', tabBarFields)
    ?? joined<TabBarReply>('get', 'getMpTabBar', tabBarFields, { warning: false }))
  if (!reply) return false
  storage.set('platformBar', readDesign(reply))
  return (barExpected.value = Boolean(tabBarDesign()))
}

/** Where the operator has no bar, the two tab pages show the client's own. */
export function showOwnTabBar(): void {
  setTabBarItem(0, { text: '首页', icon: home, selectedIcon: homeActive })
  setTabBarItem(1, { text: '我的', icon: mine, selectedIcon: mineActive })
  showTabBar()
}

/** Looks for the operator's bar until it is known whether there is one. */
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

/** For pages that may show the operator's bar: `<TabBar v-if="barFlag" />`, with `barFlag` from here. */
export function useTabBarHost({ wait = 0, onNone = () => {} } = {}): Ref<boolean> {
  const { barFlag, look } = useTabBarSearch({ onNone })
  onPageLoad(async () => {
    if (!stored() && wait) await new Promise(resolve => setTimeout(resolve, wait))
    await look()
  })
  return barFlag
}
