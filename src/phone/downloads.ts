import type { OutsideAppsPlugin } from './apps'
import { nativeAddress } from './http'
import { withPlugin } from './native'
import { simulated } from './simulated'

export interface Downloads {
  /** `progress` gets whole percentages. `path` is "" unless the status is 200. Null if the request itself failed. */
  download(url: string, progress?: (percent: number) => void): Promise<{ statusCode: number; path: string } | null>
  /** Opens the phone's installer with a downloaded package. Android only. */
  install(path: string): Promise<boolean>
}

const folder = 'downloads'

/** Removes the downloaded files. One of them may hold a user's card passwords. */
export async function removeDownloads(): Promise<void> {
  if (!__PHONE__) return
  const { Directory, Filesystem } = await import('@capacitor/filesystem')
  await Filesystem.rmdir({ directory: Directory.Cache, path: folder, recursive: true }).catch(() => 'There are none')
}

export const downloads: Downloads = __PHONE__
  ? {
      async download(address, progress) {
        const url = nativeAddress(address)
        const [{ FileTransfer }, { Directory, Filesystem }] =
          await Promise.all([import('@capacitor/file-transfer'), import('@capacitor/filesystem')])
        const listening = progress && await FileTransfer.addListener('progress', status => {
          if (status.url === url && status.lengthComputable) progress(Math.floor(status.bytes / status.contentLength * 100))
        })
        try {
          const name = new URL(url).pathname.split('/').pop() || 'download'
          await Filesystem.mkdir({ directory: Directory.Cache, path: folder, recursive: true }).catch(() => 'It is there already')
          const { uri } = await Filesystem.getUri({ directory: Directory.Cache, path: `${folder}/${Date.now()}-${name}` })
          const { path } = await FileTransfer.downloadFile({ url, path: uri, progress: !!progress })
          return { statusCode: 200, path: path ?? uri }
        } catch (error) {
          const status = (error as { data?: { httpStatus?: number } }).data?.httpStatus
          return status ? { statusCode: status, path: '' } : null
        } finally {
          await listening?.remove()
        }
      },
      async install(path) {
        const answer = await withPlugin<OutsideAppsPlugin, { opened: boolean }>('OutsideApps', plugin => plugin.install({ path }))
        return answer?.opened ?? false
      },
    }
  : simulated<Downloads>('downloads', () => import('./simulator/downloads'))
