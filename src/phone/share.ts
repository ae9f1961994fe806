import { simulated } from './simulated'
import simulator from './simulator/share'

export interface SystemShare {
  /** Opens the system share sheet. */
  open(content: { summary: string; href: string }): Promise<boolean>
  /** Opens the share sheet for a downloaded file, so that the user can save, open or send it. */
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
  : simulated<SystemShare>('systemShare', simulator)
