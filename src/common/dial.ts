import { dialler } from '@/phone/dialler'
import { permissions } from '@/phone/permissions'
import { readSystem } from '@/phone/system'
import { ask, showToast } from './feedback'

/** Opens the dialler on Android if permitted; otherwise shows the number. */
export async function makeTel(number: string | number | null | undefined): Promise<false | void> {
  const text = String(number ?? '')
  if (!text) {
    showToast('电话参数错误')
    return false
  }
  if (readSystem().osName !== 'ios' && await permissions.request('android.permission.CALL_PHONE') === 1) return void dialler.dial(text)
  await ask('', { title: `联系方式:${text}`, cancel: false, confirmText: '关闭' })
}
