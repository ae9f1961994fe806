import type { CSSProperties } from 'vue'
import { u } from '@/common/units'
import { listOf, parseElement, type Numeral } from './settings'

interface ShowType { title?: string; key?: Numeral }

export interface SlideTab {
  name: string
  /** The tab's list: 1 SIM cards, 2 credit cards, 3 bounty tasks, 4 to 7 the goods of the four marketplaces. */
  key: number
}

/** The style props of `TabStrip`. */
export interface StripLook {
  activeColor?: string
  inactiveColor?: string
  bgColor?: string
  bold: boolean
  showBar: boolean
  activeItemStyle?: CSSProperties
  barStyle?: CSSProperties
}

export interface StripColours { text_color: string; active_text_color: string; bg_color: string }
/** 1 means on. For the underline: 1 the default one, 2 an invisible one, anything else none. */
export interface StripStyle { active_text_weight_style: Numeral; active_text_size_style: Numeral; active_line_style: Numeral }

export function stripLook(colours: Partial<StripColours>, style: Partial<StripStyle>, barBottom = '-10px'): StripLook {
  const line = Number(style.active_line_style)
  return {
    activeColor: colours.active_text_color,
    inactiveColor: colours.text_color,
    bgColor: colours.bg_color,
    bold: Number(style.active_text_weight_style) === 1,
    activeItemStyle: Number(style.active_text_size_style) === 1 ? { fontSize: u(30) } : undefined,
    showBar: line === 1 || line === 2,
    barStyle: line === 2 ? { width: '20px', height: '12px', bottom: barBottom, background: 'transparent' } : undefined,
  }
}

/** Reads the slide menu element, which ends a page with tabs and the current tab's list. */
export function readSlideMenu(data: string) {
  const { first_config: first, append_config: more, content_style, element_style } = parseElement<{
    first_config: { show_type: ShowType; pop_text: string }
    append_config: { append_config_arr: { show_type?: ShowType }[] }
    content_style: StripColours
    element_style: StripStyle
  }>(data)
  const tab = (type?: ShowType, name = '列表'): SlideTab => ({ name: type?.title || name, key: Number(type?.key) })
  return {
    menuList: [
      tab(first?.show_type, first?.pop_text || undefined),
      ...listOf(more?.append_config_arr).map(({ show_type }) => tab(show_type)),
    ],
    menuTab: stripLook(content_style, element_style),
  }
}

/** The block key for each tab key. The marketplaces share one block, which follows the tab. */
const lists = ['', 'MobileCardListTwo', 'TaskCreditCardListTwo', 'TaskSandBoxListTwo', ...Array<string>(4).fill('TBKGoodsListTwo')]
export const slideListKey = ({ key }: SlideTab): string => lists[key] ?? ''
