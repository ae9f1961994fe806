import type { Component } from 'vue'

/**
 * Where blocks are rendered: in the home page's header, in its body, in a tab of its category menu, on custom pages, on the mine page, on a
 * merchant's store page, or as the list of a slide menu's tab.
 */
export type Host = 'head' | 'home' | 'tab' | 'custom' | 'mine' | 'shop' | 'slide'

export const everywhere: readonly Host[] = ['home', 'tab', 'custom', 'mine']
/** For the few blocks that merchants can also use in their stores. */
export const shopsToo: readonly Host[] = [...everywhere, 'shop']
/** For list and goods blocks, which the mine page doesn't show. */
export const lists: readonly Host[] = ['home', 'tab', 'custom']

export interface Block {
  view: () => Promise<{ default: Component }>
  /** Defaults to `everywhere`. */
  hosts?: readonly Host[]
  /** The block loads more rows: the page calls its `loadingData` when the user scrolls near the end. */
  paged?: boolean
  /** The block floats over the page and takes no space in the column. */
  floats?: boolean
}

/** Element key -> block. */
export type Blocks = Record<string, Block>
