import { webPage } from '../server/webPage'

export interface Activity {
  /** Where it takes place; each marketplace asks the user's leave first. */
  marketplace: 'taobao' | 'pdd'
  url: string
}

export function seedAffiliate() {
  return {
    activities: {
      1: { marketplace: 'taobao', url: webPage('淘宝年货节') },
      2: { marketplace: 'pdd', url: webPage('拼多多百亿补贴') },
      // Over: it has no address any more.
      3: { marketplace: 'taobao', url: '' },
    } as Record<number, Activity>,
    /** Who has given leave, by marketplace: the users' `no`. */
    authorised: { taobao: new Set<string>(), pdd: new Set<string>() },
  }
}
