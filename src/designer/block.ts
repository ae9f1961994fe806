import type { Component } from 'vue'

/**
 * Where blocks are drawn: above the home page, in its list, in a tab of its category menu, on custom pages, on the
 * mine page, in a merchant's store front; or as the list of a slide menu's tab.
 */
export type Host = 'head' | 'home' | 'tab' | 'custom' | 'mine' | 'shop' | 'slide'

export const everywhere: readonly Host[] = ['home', 'tab', 'custom', 'mine']
/** Merchants lay out their stores with few of the blocks. */
export const shopsToo: readonly Host[] = [...everywhere, 'shop']
/** Lists and goods don't stand on the mine page. */
export const lists: readonly Host[] = ['home', 'tab', 'custom']

export interface Block {
  view: () => Promise<{ default: Component }>
  /** `everywhere` unless it says so. */
  hosts?: readonly Host[]
  /** It can ask for further rows: the page calls its `loadingData` when the reader comes to the end. */
  paged?: boolean
  /** It takes no room in the column: it floats over the page. */
  floats?: boolean
}

/** Element key -> block. */
export type Blocks = Record<string, Block>
