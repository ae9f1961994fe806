import { showToast } from '@/common/feedback'

/**
 * Reads an amount as people write it: "1,286.50", "￥200", "３００ 元". Returns plain digits, as in "1286.50", or undefined if the text is
 * anything else or has more decimals. A text that is still being typed can be read at every step.
 */
export function readAmount(text: string, decimals = 2): string | undefined {
  const plain = text
    .replace(/[！-～]/g, wide => String.fromCharCode(wide.charCodeAt(0) - 0xfee0))
    .replace(/\s/g, '').replace(/^[¥￥]|元$/g, '').replace('。', '.')
    .replace(/^[1-9]\d*(,\d{3})+(?!\d)/, thousands => thousands.replace(/,/g, ''))
    .replace(/,(?=\d{0,2}$)/, '.') // The keypads of some regions have a comma in place of the decimal point.
  if (!plain) return ''
  const [, whole, fraction = ''] = /^0*(\d{0,10})(?:\.(\d*))?$/.exec(plain) ?? []
  if (whole === undefined || Number(fraction.slice(decimals)) > 0) return
  const kept = fraction.slice(0, decimals)
  return (whole || '0') + (kept && `.${kept}`)
}

/** Reads a field at each input. A text that isn't an amount is refused: the field shows the one `before` again. */
export function takeAmount({ target }: Event, before: string, decimals?: number, maxlength = Infinity): string | undefined {
  const field = target as HTMLInputElement
  const amount = readAmount(field.value, decimals)
  if (amount !== undefined && amount.length <= maxlength) return amount
  field.value = before
  showToast('请输入正确的数字')
}
