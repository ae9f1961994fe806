import { showToast } from '@/common/feedback'
import { isMobile } from '@/common/utils'

interface Rules {
  /** 11 stands for mobile numbers, 12 for phone numbers that may be a landline's. */
  maxlength?: Scalar
  /** The dial code that is chosen beside the field. */
  dialCode?: Scalar
  /** Also takes names, which stay as they are typed. */
  names?: boolean
}

const digitsOf = (text: string) => text.replace(/\D/g, '')
/** iPhones put invisible direction marks around a number that is copied from their contacts. */
const withoutMarks = (text: string) => text.replace(/[\u200e\u200f\u202a-\u202e\u2066-\u2069]/g, '')
const isNumeric = (text: string) => /^[\s\d+()-]*$/.test(text)

/** A phone number without its dial code: "+86 138-0000-0000", "0571-12345678". */
function phoneDigits(text: string, dialCode: Scalar = 86): string {
  if (Number(dialCode) !== 86) return digitsOf(text.replace(new RegExp(`^\\s*(\\+|00)\\s*${dialCode}`), ''))
  return digitsOf(text).replace(/^(00)?86(?=1\d{10}$|0\d{9,11}$)/, '')
}

/** A name or number as it is, but a mobile number without its blanks and dial code. */
export function plainAccount(given: string, maxlength = Infinity): string {
  const text = withoutMarks(given)
  const number = phoneDigits(text)
  // 13 digits without "+" or blanks can also be the number of an account.
  return isNumeric(text) && isMobile(number) && (/\D/.test(text) || text.length > maxlength) ? number : text
}

/**
 * Keeps only the digits of an input field, and returns them; a phone number loses its dial code. `before` is the field's text before the
 * input: if a whole number is pasted into another one, it replaces that. A number that is too long is refused, not cut: its first digits
 * can be somebody else's number. One that was stored too long can be shortened.
 */
export function keepDigits(event: Event, before: Scalar | null, { maxlength, dialCode = 86, names }: Rules = {}): string {
  const field = event.target as HTMLInputElement
  const typed = withoutMarks(field.value)
  const old = String(before ?? '')
  const max = Number(maxlength) || Infinity

  const caret = withoutMarks(field.value.slice(0, field.selectionStart ?? undefined)).length
  const start = Math.max(0, old.length - (typed.length - caret))
  const inserted = typed.slice(start, caret)
  // Older browsers don't tell what was pasted. Others do, also if it replaced a selection.
  const { data } = event as InputEvent
  const joins = /\d/.test(old) && isNumeric(old) && typed === old.slice(0, start) + inserted + old.slice(start)
    && (!data || digitsOf(data) === digitsOf(inserted))
  const takesOthers = max !== 11 || Number(dialCode) !== 86
  const isWhole = isMobile(phoneDigits(inserted)) || takesOthers && old.length >= 8 && /^([\s-]*\d){8,}\s*$/.test(inserted)
  const meant = joins && isWhole ? inserted : typed

  let text = max > 12 ? digitsOf(meant) : phoneDigits(meant, dialCode)
  if (names) text = plainAccount(meant, max)
  // A dial code that is still being typed doesn't count.
  const size = isNumeric(text) ? digitsOf(text).replace(/^(00)?86/, '').length : text.length
  const isShorter = text.length < old.length && digitsOf(text).length <= digitsOf(old).length
  if ((size > max || /\d{8}\s+\d{8}/.test(meant)) && !isShorter) {
    text = old
    if (names || inserted.length !== 1) showToast('请输入正确的号码')
  }
  if (field.value === text) return text // On iOS 15 writing even the same text moves the caret to the end.
  field.value = text
  // The caret is at the end now: put it back in front of what stood behind it. Without focus it has to stay: WebKit would focus the field.
  if (field === document.activeElement) {
    const behind = meant === typed || text === old ? typed.slice(caret) : ''
    const place = Math.max(0, text.length - (text.endsWith(behind) ? behind : digitsOf(behind)).length)
    field.setSelectionRange(place, place)
  }
  return text
}
