import { tenant } from '@/config'
import { asDataAddress, pickFiles } from './files'
import { nativeAddress } from './http'
import { simulated } from './simulated'
import simulator from './simulator/album'

export interface Album {
  /** URLs that work with `<img>` and `fetch`. Empty if the user cancelled or it failed. */
  choosePictures(options: { count: number; source?: 'album' | 'camera' }): Promise<string[]>
  chooseVideo(): Promise<string | null>
  /** Both accept a web URL, a data URL or the path of a downloaded file. */
  savePicture(address: string): Promise<boolean>
  saveVideo(address: string): Promise<boolean>
}

async function askSource(): Promise<'album' | 'camera' | undefined> {
  const { ActionSheet, ActionSheetButtonStyle } = await import('@capacitor/action-sheet')
  const { index } = await ActionSheet.showActions({
    options: [{ title: '拍照' }, { title: '从相册选择' }, { title: '取消', style: ActionSheetButtonStyle.Cancel }],
  })
  return (['camera', 'album'] as const)[index]
}

async function save(kind: 'savePhoto' | 'saveVideo', address: string): Promise<boolean> {
  const [{ Media }, { Capacitor }] = await Promise.all([import('@capacitor-community/media'), import('@capacitor/core')])
  try {
    // On Android, an app saves into its own album.
    let albumIdentifier: string | undefined
    if (Capacitor.getPlatform() === 'android') {
      albumIdentifier = `${(await Media.getAlbumsPath()).path}/${tenant.name}`
      await Media.createAlbum({ name: tenant.name }).catch(() => 'It is there already')
    }
    // On iOS the plugin crashes the app if the path isn't a URL.
    const path = address.startsWith('blob:') ? await asDataAddress(address) : address.replace(/^\//, 'file:///')
    await Media[kind]({ path: nativeAddress(path), albumIdentifier })
    return true
  } catch (error) {
    console.warn('Not saved to the album', error)
    return false
  }
}

export const album: Album = __PHONE__
  ? {
      async choosePictures({ count, source }) {
        const { Camera, CameraResultType, CameraSource } = await import('@capacitor/camera')
        try {
          const from = source ?? await askSource()
          if (!from) return []
          if (from === 'album') {
            const { photos } = await Camera.pickImages({ limit: count, quality: 80, width: 1920 })
            return photos.slice(0, count).map(photo => photo.webPath)
          }
          const { webPath } = await Camera.getPhoto({
            source: CameraSource.Camera, resultType: CameraResultType.Uri, quality: 80, width: 1920,
          })
          return webPath ? [webPath] : []
        } catch {
          return []
        }
      },
      // The web view's file input offers the album's videos on both systems.
      chooseVideo: async () => (await pickFiles('video/*', 1))[0] ?? null,
      savePicture: address => save('savePhoto', address),
      saveVideo: address => save('saveVideo', address),
    }
  : simulated<Album>('album', simulator)
