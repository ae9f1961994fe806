import { onScopeDispose, shallowRef } from 'vue'
import { goBack } from '@/common/navigation'
import { parseTimeFun } from '@/common/utils'
import { createEmitter } from '@/emitter'
import { onPageShow } from '@/stack/page'
import type { MovieOrder } from './order/movieOrders'
import type { LockSeat } from './seat/seats'

/** One showing of a film, as a cinema's page lists it. */
export interface ShowPlan {
  startTime: string
  endTime: string
  copyType: string
  copyLanguage: string
  hallName: string
  /** What it is sold for, and what the counter takes. */
  marketPrice: Amount
  ticketPrice: Amount
  filmName: string
  filmNo: Id
  /** What the ticketing system calls it. */
  featureAppNo: string
}

/** The showing that somebody buys tickets for. */
export interface FatherFilm
  extends Pick<ShowPlan, 'hallName' | 'copyType' | 'copyLanguage' | 'startTime' | 'endTime' | 'filmName' | 'filmNo' | 'featureAppNo'> {
  /** Its day: "2026-05-01". */
  time: string
  cover: string
  address: string
  cinemaName: string
  cinemaId: string
}

/** What a page hands to the one that it opens. */
interface Handovers extends Record<string, unknown> {
  sendPrams: FatherFilm
  sendPramsTwo: { film: FatherFilm; seat: LockSeat[]; isLove: 0 | 1 }
  getTicketInfo: MovieOrder
  /** The chosen seats are the user's now. */
  locked: void
}

export const movieEvents = createEmitter<Handovers>()

/** What the page below hands over. Opened by itself, after a reload for example, a page has nothing to show and closes. */
export function useHandover<Name extends Exclude<keyof Handovers, 'locked'>>(name: Name, take: (given: Handovers[Name]) => void = () => {}) {
  const given = shallowRef<Handovers[Name]>()
  const stop = movieEvents.on(name, record => {
    stop()
    given.value = record
    take(record)
  })
  onScopeDispose(stop)
  onPageShow(() => void setTimeout(() => given.value || goBack()))
  return given
}

const nextDay = (now: Date) => new Date(now.getFullYear(), now.getMonth(), now.getDate() + 1)

/** "今天05-01", "明天05-02", "周日05-03": a day on which a film runs, in seconds. */
export function dayLabel(day: Timestamp, now = new Date()): string {
  const date = parseTimeFun(day, 1)
  const name = date === parseTimeFun(now.getTime(), 1) ? '今天'
    : date === parseTimeFun(nextDay(now).getTime(), 1) ? '明天'
      : `周${'日一二三四五六'[new Date(Number(day) * 1000).getDay()]}`
  return name + parseTimeFun(day, 6)
}
