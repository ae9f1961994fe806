/*
 * Simulates typing, pasting and deleting in plain objects that act as input fields, and checks the
 * text and caret that `keepDigits` leaves and whether it shows a toast. `insert` builds a field as
 * it is just after the input, with the caret behind the new text, and passes the text from before
 * it; `typeOut` repeats this key by key, feeding each result into the next call. The toast mock
 * and the focused element are shared by the tests, so both are reset before each one.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { showToast } from '@/common/feedback'
import { keepDigits } from './digits'

vi.mock('@/common/feedback', () => ({ showToast: vi.fn() }))
beforeEach(() => {
  vi.mocked(showToast).mockClear()
  // Without a focused field `keepDigits` leaves the caret alone, so most fields here need no
  // `setSelectionRange`.
  vi.stubGlobal('document', { activeElement: null })
})

const mobile = { maxlength: 11 }
const phone = { maxlength: 12 }
const account = { names: true }
/**
 * The limit matters for 8613800000000: its 13 digits exceed 11, so it loses the 86 here, but stays
 * whole in `account`.
 */
const member = { names: true, maxlength: 11 }

/** Inserts a text at "|" in a field. */
function insert(text: string, into: string, rules: Parameters<typeof keepDigits>[2]) {
  const [head = '', tail = ''] = into.split('|')
  const field = { value: head + text + tail, selectionStart: head.length + text.length }
  const kept = keepDigits({ target: field } as unknown as Event, head + tail, rules)
  expect(field.value).toBe(kept)
  return kept
}

const typeOut = (text: string, rules: Parameters<typeof keepDigits>[2]) => [...text].reduce((before, key) => insert(key, `${before}|`, rules), '')

it.each([
  ['+86 138-0000-0000', mobile, '13800000000'], ['8613800000000', mobile, '13800000000'], ['138 0000 0000', mobile, '13800000000'],
  ['0086 138 0000 0000', phone, '13800000000'], ['0571-12345678', phone, '057112345678'], ['+86 0571-12345678', phone, '057112345678'],
  ['+852 5123 4567', { maxlength: 11, dialCode: 852 }, '51234567'], ['8613 8000 000', { maxlength: 11, dialCode: 49 }, '86138000000'],
  ['8613 8000 0000 0000', {}, '8613800000000000'],
  ['\u202d+86 138 0000 0000\u202c', account, '13800000000'], ['\u202d+852 5123 4567\u202c', { maxlength: 11, dialCode: 852 }, '51234567'],
  ['+86 138 0000 0000', account, '13800000000'], ['8613800000000', account, '8613800000000'], ['8613800000000', member, '13800000000'],
  ['li-138 0000 0000', account, 'li-138 0000 0000'], ['33 0108 6420', account, '33 0108 6420'], ['100002', member, '100002'],
])('reads "%s" in a field of %o as %s', (text, rules, read) => {
  expect(insert(text, '|', rules)).toBe(read)
  expect(showToast).not.toHaveBeenCalled()
})

// Just before its last digit, a field of 11 holds the 12 digits 861380000000. They must pass: a
// leading 86 isn't counted, which leaves 10. The last digit completes a mobile number, and only
// then is the 86 removed.
it.each([
  ['+86 138 0000 0000', mobile], ['8613800000000', phone], ['0086 13800000000', mobile], ['138 0000 0000', member], ['+8613800000000', member],
])('also reads "%s" when it is typed', (text, rules) => {
  expect(typeOut(text, rules)).toBe('13800000000')
  expect(showToast).not.toHaveBeenCalled()
})

it.each([
  ['13800000001|', '13900000002', mobile], ['138000|00001', '+86 139 0000 0002', mobile], ['|13800000001', '13900000002', mobile],
  ['138|', '13900000002', mobile], ['13800000001|', '13900000002', phone], ['0571-12345678|', '13900000002', phone],
  ['13800000001|', '139 0000 0002', account], ['13800000001|', '13900000002', member], ['100002|', '13900000002', member],
])('replaces %s with a pasted number', (before, text, rules) => expect(insert(text, before, rules)).toBe('13900000002'))

it('replaces the number of a meter, a card or a foreign phone, too, but completes one that was begun', () => {
  expect(insert('3301086421', '3301086420|', account)).toBe('3301086421')
  expect(insert('6222021234567891', '6222021234567890|', {})).toBe('6222021234567891')
  // A field of 11 normally takes only a mobile number as whole. Another dial code lifts that, so
  // these eight digits replace the old ones instead of being appended.
  expect(insert('61234567', '51234567|', { maxlength: 11, dialCode: 852 })).toBe('61234567')
  expect(insert('\u202d0571-87654321\u202c', '057112345678|', phone)).toBe('057187654321')
  // Eight digits aren't a whole number in a mobile field, so they are joined to 138. In the next
  // line, six digits are too few to replace anything.
  expect(insert('00000001', '138|', mobile)).toBe('13800000001')
  expect(insert('086420', '3301|', account)).toBe('3301086420')
})

it('takes a pasted number whole if it replaced the beginning of itself', () => {
  const field = { value: '3313012345678', selectionStart: 13 }
  // Compared with 33 alone, the input looks like 13012345678 typed behind it, a mobile number that
  // would replace everything. `data` has 13 digits rather than those 11, which shows that 33 was
  // part of the paste.
  expect(keepDigits({ target: field, data: field.value } as unknown as Event, '33', account)).toBe(field.value)
})

// `account` has no limit that two numbers could exceed; they are recognised by blanks with eight
// digits on either side.
it.each([
  ['13800000001|', '0002', mobile], ['1380000|0001', '12', mobile], ['|', '138000000012', mobile], ['|', '13800000001 13900000002', mobile],
  ['13139000000|', '12', mobile], ['|', '13800000001 13900000002', member], ['3301086420|', ' 3301086421 3301086422', account], ['|', '3301086421 3301086422', account],
])('keeps %s if "%s" is pasted, and says so', (before, text, rules) => {
  expect(insert(text, before, rules)).toBe(before.replace('|', ''))
  expect(showToast).toHaveBeenCalledWith('请输入正确的号码')
})

it('shortens a number that was stored too long, digit by digit', () => {
  const field = { value: '18412345678-1234', selectionStart: 0 }
  for (const _ of '1234') {
    const before = field.value
    Object.assign(field, { value: before.slice(0, -1), selectionStart: before.length - 1 })
    // The first pass leaves 18412345678123, also dropping the hyphen. Its 14 digits are still over
    // 12, but it is shorter than before and has no more digits, so it is accepted.
    keepDigits({ target: field } as unknown as Event, before, phone)
  }
  expect(field.value).toBe('18412345678')
  expect(showToast).not.toHaveBeenCalled()
})

it('refuses a number in a field whose stored value is null', () => {
  const field = { value: '138000000012', selectionStart: 12 }
  // Null counts as an empty text, so the refusal restores '' and not the word "null".
  expect(keepDigits({ target: field } as unknown as Event, null, mobile)).toBe('')
})

it('writes only what differs: on iOS 15 each write moves the caret to the end', () => {
  const write = vi.fn()
  const field = { get value() { return '1380000003' }, set value(text) { write(text) }, selectionStart: 7 }
  expect(keepDigits({ target: field } as unknown as Event, '13800009003', mobile)).toBe('1380000003')
  expect(write).not.toHaveBeenCalled()
})

// The caret is found by counting from the end. In the third case the blank disappears, so the
// seven digits behind the caret count instead: 11 - 7 = 4. In the sixth, 12 digits stood behind it
// but only 11 remain, so the place is held at 0. A number that replaced the old one has nothing
// behind it, and the caret goes to the end.
it.each([
  ['138009|00001', '0', mobile, '138009|00001'], ['0571|12345678', '-', phone, '0571|12345678'], ['0571-123|4567', '8', phone, '05711238|4567'],
  ['138|0000 000', '0', account, '1380|0000000'], ['lin-xia|oman', 'o', member, 'lin-xia|oman'], ['|613800000000', '8', phone, '|13800000000'],
  ['138000|00001', '13900000002', mobile, '13900000002|'], ['1380|0001', '13139000000 12', mobile, '1380|0001'],
])('keeps the caret in its place when %s gets "%s"', (before, text, rules, after) => {
  const [head = '', tail = ''] = before.split('|')
  const setSelectionRange = vi.fn()
  const field = { value: head + text + tail, selectionStart: head.length + text.length, setSelectionRange }
  vi.stubGlobal('document', { activeElement: field })
  keepDigits({ target: field } as unknown as Event, head + tail, rules)
  const place = after.indexOf('|')
  expect(field.value).toBe(after.replace('|', ''))
  expect(setSelectionRange).toHaveBeenCalledExactlyOnceWith(place, place)
})

it('refuses a text that is too long in place of a number, and lets one that was stored be shortened', () => {
  const field = { value: 'lin.xiaoman@example.com', selectionStart: 23 }
  expect(keepDigits({ target: field } as unknown as Event, '13800000001', member)).toBe('13800000001')
  expect(showToast).toHaveBeenCalledWith('请输入正确的号码')
  // A text that isn't a number is measured by all its characters: 22 is still over 11, but less
  // than the 23 before, so the deletion stands.
  Object.assign(field, { value: 'lin.xiaoman@example.co', selectionStart: 22 })
  expect(keepDigits({ target: field } as unknown as Event, 'lin.xiaoman@example.com', member)).toBe('lin.xiaoman@example.co')
})

// The toast is left out for a single character only where names aren't taken; `member` would show
// one for the same key.
it('refuses another digit in a full field, as other fields do', () => {
  expect(insert('5', '1380|0000001', mobile)).toBe('13800000001')
  expect(showToast).not.toHaveBeenCalled()
})
