import { randomUUID } from 'node:crypto'
import type { GuestCall, Service } from '../../server/call'
import { freeMealBooks } from './books'
import { signUps } from './signUps'

export { freeMealBooks } from './books'

/** Free meal offers of outside services, which use cursor pagination. */
const meals: Service = {
  guest: {
    postDi_getConfig: ({ books }) => ({ meituan_channel: freeMealBooks(books).meituan_channel }),
    postDi_mtTasks: meituan,
    postDi_mtOffcialTasks: meituan,

    postDi_eleTasks(call) {
      const { rows, cursor } = nextPage(call, freeMealBooks(call.books).eleme, 'latitude', 'longitude', 'session_id')
      // After the last page, the service sends an empty array instead of the object.
      return { session_id: cursor, records: rows.length ? { review_bwc_store_promotion_dto: rows } : [] }
    },
  },
}

function meituan(call: GuestCall) {
  const { rows, cursor } = nextPage(call, freeMealBooks(call.books).meituan, 'lat', 'lng', 'page_pvid')
  return { poiList: rows, pagePvId: cursor }
}

/** The cursor encodes the number of rows already read. */
function nextPage<Row>({ params }: GuestCall, all: Row[], latitude: string, longitude: string, cursorField: string) {
  params.text(latitude, { pattern: /^-?\d+(\.\d+)?$/ })
  params.text(longitude, { pattern: /^-?\d+(\.\d+)?$/ })
  const read = Number(params.text(cursorField, { or: '0.', pattern: /^\d+\./ }).split('.')[0])
  return { rows: all.slice(read, read + 10), cursor: `${read + 10}.${randomUUID()}` }
}

export default [meals, signUps]
