import { md5 } from 'js-md5'
import { post } from '@/api'
import { scanner } from '@/phone/scanner'
import { showLoad, showToast, textOf } from './feedback'
import { jumpTo, withQuery } from './navigation'
import { getQueryStringUrl } from './utils'

/*
 * The platform's QR codes consist of a 32-character digest, the content, and a keyword for the kind of code. Anybody can print one, so the
 * content goes into an address as one encoded value, never as raw query text.
 */
const digestLength = 32

type CodeWord = 'O2OMerchant' | 'O2OOffline' | 'O2OShop' | 'O2OVouchers'

interface CodeKind {
  word: CodeWord
  /** Returns false if the code lacks the required data. */
  follow: (content: string, text: string) => boolean
  refusal: string
}

/** If a text contains several keywords, the first in this list wins. */
const kinds: CodeKind[] = [
  {
    word: 'O2OMerchant',
    follow: id => openWithIds('/o2o/onpay/index', { id }),
    refusal: '商户ID获取失败,线上二维码不符合要求',
  },
  {
    word: 'O2OOffline',
    follow(_, text) {
      const address = text.replace(/O2OOffline$/, '')
      return openWithIds('/o2o/onpay/offline', { pmid: getQueryStringUrl(address, 'pmid'), smid: getQueryStringUrl(address, 'smid') })
    },
    refusal: '商户ID获取失败,线下二维码不符合要求',
  },
  {
    word: 'O2OShop',
    follow: id => openWithIds('/o2o/shop/index', { id }),
    refusal: '商户ID获取失败,进店二维码不符合要求',
  },
  {
    word: 'O2OVouchers',
    follow: verifyVoucher,
    refusal: '验劵获取失败,二维码不符合要求',
  },
]

/** Builds the text of a platform QR code. */
export const platformCode = (content: string, word: CodeWord): string => md5(content + word) + content + word

function contentOf(text: string, word: string): string {
  const rest = text.slice(digestLength)
  return rest.slice(0, Math.max(0, rest.indexOf(word)))
}

function openWithIds(route: string, ids: Record<string, string | undefined>): boolean {
  if (Object.values(ids).some(id => !id || id.includes('&'))) return false
  jumpTo(withQuery(route, ids))
  return true
}

function verifyVoucher(verify_url: string): boolean {
  if (!verify_url) return false
  showLoad()
  void post('postOt_Verify', { verify_url }).then(reply => reply.code === 200 && showToast(textOf(reply, '核销成功')))
  return true
}

/** Scans a code with the camera and opens its page. */
export async function scanCode(): Promise<void> {
  const text = await scanner.scan()
  if (text === null) return showToast('扫一扫取消或失败')
  const kind = kinds.find(({ word }) => text.includes(word))
  if (!kind) showToast('二维码或条形码非本平台生成')
  else if (!kind.follow(contentOf(text, kind.word), text)) showToast(kind.refusal)
}

/** Scans a customer's voucher for a shopkeeper. The backend validates its content. */
export async function scanVoucher(): Promise<void> {
  const text = await scanner.scan()
  if (text === null) return
  if (!verifyVoucher(text.slice(digestLength).split('O2OVouchers')[0]!)) showToast('二维码不符合规则')
}
