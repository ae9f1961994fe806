import { readFileSync } from 'node:fs'
import type { IncomingMessage, ServerResponse } from 'node:http'

/** A short 640 × 360 video with sound, used for all videos. `name` only makes the URLs distinct. */
export const filmAddress = (name = 'film') => `/uploads/film/${name}.mp4`

let film: Buffer | undefined

/** Supports range requests, which video players send. */
export function serveFilm(path: string, request: IncomingMessage, response: ServerResponse): boolean {
  if (!path.startsWith('/uploads/film/')) return false
  film ??= readFileSync(new URL('./data/film.mp4', import.meta.url))
  const [, from, to] = /^bytes=(\d+)-(\d*)$/.exec(request.headers.range ?? '') ?? []
  const start = Number(from ?? 0)
  const end = Math.min(Number(to || film.length), film.length - 1)
  const body = film.subarray(start, end + 1)
  response.writeHead(from ? 206 : 200, {
    'content-type': 'video/mp4', 'content-length': body.length, 'accept-ranges': 'bytes', 'access-control-allow-origin': '*',
    ...from && { 'content-range': `bytes ${start}-${end}/${film.length}` },
  }).end(body)
  return true
}
