import { permissions } from '@/phone/permissions'
import { ask } from './feedback'

/** Asks for a right; a user who refused it is shown the way to the settings. */
export async function getAuthorize(scope: 'scope.writePhotosAlbum', text: string): Promise<boolean> {
  if (await permissions.authorize(scope)) return true
  void ask(text, { title: '提示' }).then(confirmed => {
    if (confirmed) void permissions.openSettings()
  })
  return false
}
