import { decimal } from '@/common/utils'

/** One seat of a showing, as returned by the ticketing system. */
export interface PlanSeat {
  /** Its position in the hall's grid. */
  graphRow: Scalar
  graphCol: Scalar
  /** "L" and "R" are the halves of a couple seat. */
  seatType: string
  /** 0 free, -1 sold. */
  seatState: Code
  seatNo: string
  seatPieceName: string
  /** Its printed row and seat number. */
  seatRow: Scalar
  seatCol: Scalar
  areaId: Id
  ticket_price: Amount
  /** The prices for fast and for discounted ticketing. */
  miao_price: Amount
  tehui_price: Amount
  service_add_fee: Amount
}

/** The fields of a selected seat that the order needs. */
export type LockSeat = ReturnType<typeof lockSeat>
export const lockSeat = ({ areaId, seatNo, seatPieceName, service_add_fee, ticket_price, miao_price, tehui_price }: PlanSeat) =>
  ({ area_id: areaId, seat_no: seatNo, seat_piece_name: seatPieceName, service_add_fee, ticket_price, miao_price, tehui_price })

type Price = 'ticket_price' | 'miao_price' | 'tehui_price'
export const sumOf = (seats: readonly Record<Price, Amount>[], price: Price) =>
  decimal.money(seats.reduce((sum, seat) => decimal.add(sum, Number(seat[price])), 0))

export const isCouple = ({ seatType }: PlanSeat) => seatType === 'L' || seatType === 'R'

/** Whether the selection has only one half of a couple seat. They are paired by number: 1 with 2, 3 with 4. */
export function splitsCouple(seats: readonly PlanSeat[]): boolean {
  const partner = (column: number) => (column % 2 ? column + 1 : column - 1)
  return seats.filter(isCouple).some(({ seatRow, seatCol }, _, couples) => !couples.some(other =>
    Number(other.seatRow) === Number(seatRow) && Number(other.seatCol) === partner(Number(seatCol))))
}

export interface Hall {
  /** From the screen to the back, all of the same length; undefined where there is no seat. */
  rows: (PlanSeat | undefined)[][]
  /** The row numbers, up to the last row with seats; "" for a row without any. */
  labels: (number | '')[]
  /** The last row and column in the ticketing system's numbering. */
  R: number
  C: number
}

/** Arranges the seats in a grid. Ticketing systems number rows and columns from 0, from 1 or from any other value. */
export function layOut(seats: readonly PlanSeat[]): Hall {
  const [graphRows, graphCols] = [seats.map(({ graphRow }) => Number(graphRow)), seats.map(({ graphCol }) => Number(graphCol))]
  const least = (numbers: readonly number[]) => numbers.reduce((a, b) => Math.min(a, b))
  const most = (numbers: readonly number[]) => numbers.reduce((a, b) => Math.max(a, b))
  const [r0, c0, R, C] = [least(graphRows), least(graphCols), most(graphRows), most(graphCols)]
  const left = r0 === 1 ? Math.min(c0, 1) : c0
  const [height, width] = r0 === 0 ? [R + 1, C - c0 + 1] : [R, c0 === 0 ? C + 1 : C]

  const rows = Array.from({ length: height }, () => Array<PlanSeat | undefined>(width).fill(undefined))
  seats.forEach((seat, at) => (rows[graphRows[at]! - r0]![graphCols[at]! - left] = seat))
  let number = 0
  const labels = rows.slice(0, rows.findLastIndex(row => row.some(Boolean)) + 1).map(row => (row.some(Boolean) ? ++number : ''))
  return { rows, R, C, labels }
}

/** Finds `n` adjacent free seats near the middle, preferring rows behind it to rows in front. */
export function bestSeats({ rows, R, C }: Hall, n: number): PlanSeat[] | undefined {
  const middle = Math.floor((R - 1) / 2) + 1
  const last = R - 1
  const back = range(middle, last)
  const front = range(middle - 1, 0)

  const runsIn = (row: Hall['rows'][number]) => range(0, C - n).flatMap(start => {
    const run = row.slice(start, start + n)
    const isFree = run.length === n && run.every(seat => seat && Number(seat.seatState) === 0)
    if (!isFree || splitsCouple(run as PlanSeat[])) return []
    return [{ seats: run as PlanSeat[], offset: Math.abs(Math.floor(C / 2) - Math.floor(start + n / 2)) }]
  })
  const bestOf = (part: readonly number[]) => part.flatMap(row => (rows[row] ? runsIn(rows[row]) : []))
    .reduce<{ seats: PlanSeat[]; offset: number } | undefined>((best, run) => (best && best.offset <= run.offset ? best : run), undefined)
  return (bestOf(back) ?? bestOf(front))?.seats
}

/** The integers from `from` to `to` inclusive, ascending or descending. */
const range = (from: number, to: number) => Array.from({ length: Math.abs(to - from) + 1 }, (_, at) => from + at * Math.sign(to - from))
