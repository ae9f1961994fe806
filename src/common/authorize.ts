import { permissions } from '@/phone/permissions'
import { ask } from './feedback'

/** Requests a permission. If it is denied, offers to open the phone's settings. */
export async function getAuthorize(scope: 'scope.writePhotosAlbum', text: string): Promise<boolean> {
  if (await permissions.authorize(scope)) return true
  void ask(text, { title: '提示' }).then(confirmed => {
    if (confirmed) void permissions.openSettings()
  })
  return false
}
