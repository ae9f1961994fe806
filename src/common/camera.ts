import { permissions } from '@/phone/permissions'
import { showToast } from './feedback'

/** Requests the camera permission, and shows a toast if it is denied. */
export async function mayUseCamera(): Promise<boolean> {
  const answer = await permissions.request('android.permission.CAMERA')
  if (answer !== 1) showToast(answer === 0 ? '请打开相机权限' : '相机权限权限已被拒绝')
  return answer === 1
}
