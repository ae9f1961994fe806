import type { EndpointKey } from '@/api'
import type { Question } from '@/common/writeLock'

interface Place<Row> {
  endpoint: EndpointKey
  method?: 'get'
  /** Request fields other than the paging ones. */
  fields: object
  /** The name of the page size field. */
  sizeAs?: string
  rows: (data: never) => readonly Row[] | null | undefined
}

const rowsOf = <Row>({ rows }: Place<Row>, data: never) => (data ? rows(data) ?? [] : [])

/**
 * Searches a list page by page, for when the backend has no endpoint for a single row. `otherwise` is asked if the list lacks the row; by
 * default `answer` gets undefined then.
 */
export const findRow = <Row, Answer>(
  place: Place<Row>, wanted: (row: Row) => boolean, answer: (row?: Row) => Answer, otherwise?: Question<Answer>, page = 1,
): Question<Answer> => ({
  endpoint: place.endpoint,
  method: place.method,
  fields: { page, [place.sizeAs ?? 'page_size']: 10, ...place.fields },
  answer: data => answer(rowsOf(place, data).find(wanted)),
  next(data) {
    const rows = rowsOf(place, data)
    if (rows.some(wanted)) return undefined
    return rows.length < 10 ? otherwise : findRow(place, wanted, answer, otherwise, page + 1)
  },
})
