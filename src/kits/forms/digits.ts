/** Keeps only the digits of an input field, also of a pasted number with spaces, and returns them. Mobile numbers have a maximum of 11. */
export function keepDigits({ target }: Event, maxlength?: number | string): string {
  const field = target as HTMLInputElement
  const digits = field.value.replace(/\D/g, '')
  const number = Number(maxlength) === 11 ? digits.replace(/^(00)?86(?=1\d{10}$)/, '') : digits // Without the country code.
  field.value = number.slice(0, Number(maxlength) || undefined)
  return field.value
}
