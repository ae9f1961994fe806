import { location, type Position } from '@/phone/location'
import { permissions } from '@/phone/permissions'
import { readSystem } from '@/phone/system'

const isIos = () => readSystem().osName === 'ios'

export interface LocationResult {
  /** 0 located, 2 permission refused, 3 locating failed. */
  code: 0 | 2 | 3
  msg: string
  data: Position | ''
}

export async function getLocationFun(callback?: (result: LocationResult) => void): Promise<void> {
  callback?.(await locate())
}

/** The messages for when the position can't be obtained. */
export interface LocationTexts {
  refused: string
  /** The permission was denied permanently. */
  forbidden: string
  failed: string
}

const standardTexts = (): LocationTexts => ({
  refused: '定位权限已被拒绝',
  forbidden: '定位权限已被永久拒绝',
  failed: `地理定位获取失败,${isIos() ? '请查看权限或定位是否开启' : '请开启定位'}`,
})

async function search(): Promise<Position | keyof LocationTexts> {
  await location.isOn()
  if (!isIos()) {
    const answer = await permissions.request('android.permission.ACCESS_FINE_LOCATION')
    if (answer !== 1) return answer === 0 ? 'refused' : 'forbidden'
  }
  return await location.locate() ?? 'failed'
}

/** Callers at the same time share a search: the system would answer a second permission request with a refusal. */
let running: ReturnType<typeof search> | undefined

export async function locate(texts = standardTexts()): Promise<LocationResult> {
  const found = await (running ??= search().finally(() => void (running = undefined)))
  if (typeof found === 'object') return { code: 0, msg: isIos() ? '地理定位成功' : '定位成功', data: found }
  return { code: found === 'failed' ? 3 : 2, msg: texts[found], data: '' }
}
