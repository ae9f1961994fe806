/*
 * Tests the hall layout, the seat suggestion and the couple check on halls drawn as text. `plan`
 * turns a drawing into seats, and `drawn` turns the laid-out grid back into text for comparison.
 */
import { describe, expect, it } from 'vitest'
import { bestSeats, layOut, splitsCouple, type PlanSeat } from './seats'

/** "s" free, "x" sold, "LR" a couple seat, "." no seat. */
const plan = (lines: readonly string[], row0 = 1, column0 = 1): PlanSeat[] => lines.flatMap((line, y) => {
  // Printed numbers skip gaps: "ss.s" has the grid columns 1, 2 and 4 but the seat numbers 1, 2
  // and 3. Since `splitsCouple` pairs 1 with 2, an "L" must get an odd number.
  let seatCol = 0
  // `seatNo` is the place in the drawing, counted from 0 whatever `row0` and `column0` are, so
  // "5/4" is the sixth line's fifth sign.
  return [...line].flatMap((sign, x) => (sign === '.' ? [] : [{
    graphRow: String(y + row0), graphCol: x + column0, seatType: sign, seatState: sign === 'x' ? -1 : 0, seatNo: `${y}/${x}`, seatPieceName: '',
    seatRow: y, seatCol: String(++seatCol), areaId: 1, ticket_price: 1, miao_price: 1, tehui_price: 1, service_add_fee: 0,
  }]))
})
const rows = (count: number, line: string) => Array<string>(count).fill(line)
const drawn = (seats: PlanSeat[]) => layOut(seats).rows.map(row => row.map(seat => seat?.seatType ?? '.').join(''))

describe('the hall layout', () => {
  // In the third case the rows are 3 and 4 and the columns 2 to 5. The seats move to the top left,
  // but the grid keeps 4 rows of 5, the highest numbers.
  it.each([
    ['counted from 0', 0, 3, ['ss.s', 's..s'], ['ss.s', 's..s']],
    ['counted from 1, its columns from 3', 1, 3, ['ss.s', 's..s'], ['..ss.s', '..s..s']],
    ['counted from 3 and 2', 3, 2, ['ss.s', 's..s'], ['ss.s.', 's..s.', '.....', '.....']],
    ['with a column 0', 1, 0, ['sss'], ['sss']],
  ])('keeps the seat positions of a hall %s', (_, row0, column0, lines, expected) => {
    expect(drawn(plan(lines, row0, column0))).toEqual(expected)
  })

  it('numbers the rows that have seats', () => {
    expect(layOut(plan(['ss', '..', 'ss'], 3)).labels).toEqual([1, '', 2])
  })
})

describe('the best seats', () => {
  const free = rows(10, 's'.repeat(10))
  const changed = (changes: Record<number, string>) => free.map((line, at) => changes[at] ?? line)

  // In ten rows of ten, the search starts at row index 5. Ties go to the run found first: in
  // "sss.sss" both runs of three are 2 off the middle, so the left one wins.
  it.each([
    ['in the middle', free, 2, ['5/4', '5/5']],
    ['one row further back if the middle row is full', changed({ 5: 'x'.repeat(10) }), 2, ['6/4', '6/5']],
    ['in front only if none are free behind', [...rows(5, 's'.repeat(10)), ...rows(5, 'x'.repeat(10))], 3, ['4/4', '4/5', '4/6']],
    ['never across an aisle', rows(3, 'sss.sss'), 3, ['2/0', '2/1', '2/2']],
    ['never half of a couple seat', rows(3, 'LRLRLR'), 2, ['2/2', '2/3']],
    ['none for one person if there are only couple seats', rows(3, 'LRLR'), 1, undefined],
    ['none for more than a row holds', rows(4, 'ss'), 3, undefined],
    ['in a hall of one row', ['sssss'], 1, ['0/2']],
  ])('%s', (_, lines, n, expected) => {
    expect(bestSeats(layOut(plan(lines)), n)?.map(({ seatNo }) => seatNo)).toEqual(expected)
  })
})

// The numbers are indexes into the two rows of five below: 4 is the ordinary seat, and 6 is seat 2
// of the second row, which is no partner for seat 1 of the first.
it.each([
  ['1 and 2', [0, 1], false], ['2 and 3', [1, 2], true], ['one half', [0], true], ['a couple beside an ordinary seat', [0, 1, 4], false],
  ['the same numbers in two rows', [0, 6], true],
])('detects whether a selection splits a couple seat: %s', (_, chosen, splits) => {
  const seats = plan(['LRLRs', 'LRLRs'])
  expect(splitsCouple(chosen.map(at => seats[at]!))).toBe(splits)
})
