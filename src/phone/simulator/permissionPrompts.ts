import { whilePermissionDialog } from '../permissions'
import { ask } from './panel'

const names: Record<string, string> = {
  'android.permission.CALL_PHONE': '拨打电话',
  'android.permission.ACCESS_FINE_LOCATION': '获取位置信息',
  'android.permission.CAMERA': '使用相机',
  'android.permission.WRITE_EXTERNAL_STORAGE': '访问照片和文件',
  'scope.writePhotosAlbum': '保存到相册',
}

/** As on a phone, the user isn't asked again after granting or permanently denying a permission. */
const settled = new Map<string, number>()

export async function askPermission(permission: string): Promise<number> {
  const known = settled.get(permission)
  if (known !== undefined) return known
  const answer = await whilePermissionDialog(() => ask({
    title: `允许应用${names[permission]}?`,
    choices: [['允许', 1], ['拒绝', 0], ['拒绝,不再询问', -1]],
  }))
  if (answer !== 0) settled.set(permission, answer)
  return answer
}

export const openSettings = () => ask<void>({
  title: '应用权限设置',
  choices: [['全部重新询问', () => settled.clear()], ['返回应用', undefined]],
})
