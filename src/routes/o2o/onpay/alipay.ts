import { jumpTo } from '@/common/navigation'
import { apps } from '@/phone/apps'
import { readSystem } from '@/phone/system'

/** The payment URLs of a shop's own channel. */
export interface ChannelAddresses {
  qrcode?: string
  qrData?: string
  url?: string
}

/** Hands a payment over to Alipay as the shop's channel requires: 1 through a web page, 2 with QR code data, 3 with a URL. */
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
