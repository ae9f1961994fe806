import { showToast } from '@/common/feedback'
import { album } from '@/phone/album'
import { downloads } from '@/phone/downloads'
import { permissions } from '@/phone/permissions'

/** The toast for each outcome. If one is omitted, the page reports that outcome itself. */
export interface SavingTexts {
  saved?: string
  failed?: string
  /** The download failed. */
  missing?: string
  /** If set, Android's storage permission is requested first. */
  refused?: string
  /** The permission was denied permanently. */
  forbidden?: string
}

export type Saving = keyof SavingTexts

async function carryOut(address: string, put: (address: string) => Promise<boolean>, asks: boolean): Promise<Saving> {
  if (asks) {
    const answer = await permissions.request('android.permission.WRITE_EXTERNAL_STORAGE')
    if (answer !== 1) return answer === 0 ? 'refused' : 'forbidden'
  }
  if (!/^https?:/i.test(address)) return await put(address) ? 'saved' : 'failed'
  const file = await downloads.download(address)
  if (!file?.path) return 'missing'
  // Albums detect a file's type by its extension; if it has none, pass them the URL instead.
  return await put(/\.\w{3,4}$/.test(file.path) ? file.path : address) ? 'saved' : 'failed'
}

const saveInto = (method: 'savePicture' | 'saveVideo') => async (address: string, texts: SavingTexts = {}): Promise<Saving> => {
  const outcome = await carryOut(address, album[method], Boolean(texts.refused))
  const text = texts[outcome]
  if (text) showToast(text)
  return outcome
}

/** These save a remote or locally generated file to the phone's album. */
export const savePicture = saveInto('savePicture')
export const saveVideo = saveInto('saveVideo')

/** The toasts for saving a poster. */
export const posterTexts: SavingTexts = {
  saved: '保存成功，快去分享吧！', failed: '保存失败', refused: '请打开保存相册权限', forbidden: '保存相册权限已被拒绝',
}
