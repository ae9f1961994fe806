import { onScopeDispose, shallowRef } from 'vue'
import { backendTime } from '@/api'
import { goBack } from '@/common/navigation'
import { cinemaTime, inChina } from '@/common/utils'
import { createEmitter } from '@/emitter'
import { onPageShow } from '@/stack/page'
import type { MovieOrder } from './order/movieOrders'
import type { LockSeat } from './seat/seats'

/** One showing of a film, as listed on a cinema's page. */
export interface ShowPlan {
  startTime: string
  endTime: string
  copyType: string
  copyLanguage: string
  hallName: string
  /** The selling price, and the box office price. */
  marketPrice: Amount
  ticketPrice: Amount
  filmName: string
  filmNo: Id
  /** The showing's id in the ticketing system. */
  featureAppNo: string
}

/** The showing for which tickets are being bought. */
export interface FatherFilm
  extends Pick<ShowPlan, 'hallName' | 'copyType' | 'copyLanguage' | 'startTime' | 'endTime' | 'filmName' | 'filmNo' | 'featureAppNo'> {
  /** The date, e.g. "2026-05-01". */
  time: string
  cover: string
  address: string
  cinemaName: string
  cinemaId: string
}

/** The data that a page passes to the page it opens. */
interface Handovers extends Record<string, unknown> {
  sendPrams: FatherFilm
  sendPramsTwo: { film: FatherFilm; seat: LockSeat[]; isLove: 0 | 1 }
  getTicketInfo: MovieOrder
  /** The selected seats have been locked for the user. */
  locked: void
}

export const movieEvents = createEmitter<Handovers>()

/** Receives the data passed by the previous page. A page that was opened directly, e.g. after a reload, has none and closes. */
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

const oneDay = 24 * 3_600_000

/** Labels a day, given as a timestamp in seconds: "今天05-01", "明天05-02", "周日05-03". */
export function dayLabel(day: Timestamp, now = backendTime()): string {
  const date = cinemaTime(day, 1)
  const name = date === cinemaTime(now, 1) ? '今天'
    : date === cinemaTime(now + oneDay, 1) ? '明天'
      : `周${'日一二三四五六'[inChina(Number(day)).getUTCDay()]}`
  return name + cinemaTime(day, 6)
}
