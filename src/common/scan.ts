import { md5 } from 'js-md5'
import { post } from '@/api'
import { scanner } from '@/phone/scanner'
import { showLoad, showToast } from './feedback'
import { jumpTo, withQuery } from './navigation'
import { getQueryStringUrl } from './utils'

/*
 * The platform's own codes: a digest of 32 characters, what the code stands for, and a word for its kind.
 * Anybody can print one, so what it says goes into an address as one value, never as a piece of its query.
 */
const digestLength = 32

type CodeWord = 'O2OMerchant' | 'O2OOffline' | 'O2OShop' | 'O2OVouchers'

interface CodeKind {
  word: CodeWord
  /** Answers false where the code lacks what it takes. */
  follow: (content: string, text: string) => boolean
  refusal: string
}

/** Where several words stand in one text, the first of these decides. */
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

/** The text of such a code. */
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
  void post('postOt_Verify', { verify_url }).then(({ code, msg }) => code === 200 && showToast(msg))
  return true
}

/** Reads a code with the camera and goes where it leads. */
export async function scanCode(): Promise<void> {
  const text = await scanner.scan()
  if (text === null) return showToast('扫一扫取消或失败')
  const kind = kinds.find(({ word }) => text.includes(word))
  if (!kind) showToast('二维码或条形码非本平台生成')
  else if (!kind.follow(contentOf(text, kind.word), text)) showToast(kind.refusal)
}

/** A shop's keeper takes the voucher that a customer shows. What it holds is for the service to judge. */
export async function scanVoucher(): Promise<void> {
  const text = await scanner.scan()
  if (text === null) return
  if (!verifyVoucher(text.slice(digestLength).split('O2OVouchers')[0]!)) showToast('二维码不符合规则')
}
