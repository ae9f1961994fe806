/** The first and last second of a month like "2025-03", in the phone's time zone. */
export function monthRange(month: string): [first: number, last: number] {
  const [year, number] = month.split('-').map(Number) as [number, number]
  const begin = (of: number) => new Date(year, of - 1, 1).getTime() / 1000
  return [begin(number), begin(number + 1) - 1]
}
