import { withPlugin } from './native'
import { simulated } from './simulated'
import simulator from './simulator/rewardAdvert'

export interface AdvertReports {
  /** An advert is ready. Called again after each one that was shown. */
  loaded(): void
  failed(): void
  closed(watchedToTheEnd: boolean): void
}

export interface RewardAdvert {
  /** Starts loading immediately. Only the callbacks of the latest `create` are called. */
  create(adpid: string, reports: AdvertReports): Promise<void>
  show(): Promise<void>
}

interface RewardAdvertPlugin {
  create(options: { adpid: string }): Promise<void>
  show(): Promise<void>
}

export const rewardAdvert: RewardAdvert = __PHONE__
  ? {
      async create(adpid, reports) {
        const created = await withPlugin<RewardAdvertPlugin, true>('RewardAdvert', async plugin => {
          await plugin.removeAllListeners()
          await plugin.addListener('loaded', () => reports.loaded())
          await plugin.addListener('error', () => reports.failed())
          await plugin.addListener('closed', ({ isEnded }: { isEnded: boolean }) => reports.closed(isEnded))
          await plugin.create({ adpid })
          return true
        })
        if (!created) reports.failed()
      },
      async show() {
        await withPlugin<RewardAdvertPlugin, void>('RewardAdvert', plugin => plugin.show())
      },
    }
  : simulated<RewardAdvert>('rewardAdvert', simulator)
