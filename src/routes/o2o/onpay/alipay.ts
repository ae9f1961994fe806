import { jumpTo } from '@/common/navigation'
import { apps } from '@/phone/apps'
import { readSystem } from '@/phone/system'

/** Where a shop's own channel takes the money. */
export interface ChannelAddresses {
  qrcode?: string
  qrData?: string
  url?: string
}

/** Hands a payment to Alipay in the way that the shop's channel knows: 1 on a web page, 2 by a code, 3 by an address. */
export async function openAlipay(channel: number, { qrcode = '', qrData = '', url = '' }: ChannelAddresses): Promise<void> {
  if (channel === 1) return jumpTo(qrcode, 5)
  if (channel !== 2 && channel !== 3) return
  const code = channel === 2 ? qrData : url
  const isIos = readSystem().osName === 'ios'
  const opened = isIos
    ? await apps.open(code, 'alipay://')
    : await apps.open(
      `alipays://platformapi/startapp?saId=10000007&qrcode=${encodeURI(code)}?_s=web-other`, 'com.eg.android.AlipayGphone')
  if (!opened) jumpTo(isIos ? code : url, 5)
}
