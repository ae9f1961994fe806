import { simulated } from './simulated'

export interface SystemShare {
  /** Opens the phone's own share sheet. */
  open(content: { summary: string; href: string }): Promise<boolean>
  /** The same for a download: from there it is kept, opened or passed on. */
  openFile(file: { path: string; name: string }): Promise<boolean>
}

export const systemShare: SystemShare = __PHONE__
  ? {
      async open({ summary, href }) {
        const { Share } = await import('@capacitor/share')
        return Share.share({ text: summary, ...(href && { url: href }) }).then(() => true, () => false)
      },
      async openFile({ path }) {
        const { Share } = await import('@capacitor/share')
        return Share.share({ files: [path.replace(/^\//, 'file:///')] }).then(() => true, () => false)
      },
    }
  : simulated<SystemShare>('systemShare', () => import('./simulator/share'))
