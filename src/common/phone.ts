import { dialler } from '@/phone/dialler'
import { location, type Position } from '@/phone/location'
import { permissions } from '@/phone/permissions'
import { readSystem } from '@/phone/system'
import { dialog } from '@/stack/feedback'
import { showToast } from './feedback'

const isIos = () => readSystem().osName === 'ios'

/** Dials where the phone allows it, else shows the number. */
export async function makeTel(number: string | number | null | undefined): Promise<false | void> {
  const text = String(number ?? '')
  if (!text) {
    showToast('电话参数错误')
    return false
  }
  if (!isIos() && await permissions.request('android.permission.CALL_PHONE') === 1) return void dialler.dial(text)
  await dialog({ title: `联系方式:${text}`, cancel: false, confirmText: '关闭' })
}

/** Asks for a right; a user who refused it is shown the way to the settings. */
export async function getAuthorize(scope: 'scope.writePhotosAlbum', text: string): Promise<boolean> {
  if (await permissions.authorize(scope)) return true
  void dialog({ text }).then(confirmed => {
    if (confirmed) void permissions.openSettings()
  })
  return false
}

export interface LocationResult {
  /** 0 located, 2 permission refused, 3 locating failed. */
  code: 0 | 2 | 3
  msg: string
  data: Position | ''
}

export async function getLocationFun(callback?: (result: LocationResult) => void): Promise<void> {
  callback?.(await locate())
}

/** What a page says when the phone doesn't tell where it is. */
export interface LocationTexts {
  refused: string
  /** Refused for good. */
  forbidden: string
  failed: string
}

const standardTexts = (): LocationTexts => ({
  refused: '定位权限已被拒绝',
  forbidden: '定位权限已被永久拒绝',
  failed: `地理定位获取失败,${isIos() ? '请查看权限或定位是否开启' : '请开启定位'}`,
})

export async function locate(texts = standardTexts()): Promise<LocationResult> {
  await location.isOn()
  if (!isIos()) {
    const answer = await permissions.request('android.permission.ACCESS_FINE_LOCATION')
    if (answer !== 1) return { code: 2, msg: answer === 0 ? texts.refused : texts.forbidden, data: '' }
  }
  const position = await location.locate()
  if (position) return { code: 0, msg: isIos() ? '地理定位成功' : '定位成功', data: position }
  return { code: 3, msg: texts.failed, data: '' }
}
