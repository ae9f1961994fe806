import { simulated } from './simulated'

export interface SystemShare {
  /** Opens the phone's own share sheet. */
  open(content: { summary: string; href: string }): Promise<boolean>
}

export const systemShare: SystemShare = __PHONE__
  ? {
      async open({ summary, href }) {
        const { Share } = await import('@capacitor/share')
        return Share.share({ text: summary, ...(href && { url: href }) }).then(() => true, () => false)
      },
    }
  : simulated<SystemShare>('systemShare', () => import('./simulator/share'))
