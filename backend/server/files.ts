/*
 * Answers GET-style requests for files, either from memory and generators or from a built client
 * on disk. Both serving functions return true once they have responded and false without writing
 * anything, so a caller can try the next possibility. Stored uploads come from `books.files`,
 * while client files pass through the module-wide `packed` cache, which outlives single requests.
 */
import { existsSync, readFileSync, statSync } from 'node:fs'
import type { IncomingMessage, ServerResponse } from 'node:http'
import { extname, join, normalize } from 'node:path'
import { brotliCompressSync, constants, gzipSync } from 'node:zlib'
import type { Books } from '../books'
import { serveFilm } from '../film'
import { drawPicture } from '../pictures'
import { addressOf } from './answer'
import { drawWebPage } from './webPage'

const types: Record<string, string> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript; charset=utf-8',
  '.css': 'text/css; charset=utf-8',
  '.json': 'application/json; charset=utf-8',
  '.svg': 'image/svg+xml',
  '.png': 'image/png',
  '.jpg': 'image/jpeg',
  '.webp': 'image/webp',
  '.ico': 'image/x-icon',
  '.woff2': 'font/woff2',
}
const forGood = 'public, max-age=31536000, immutable'

/** Serves uploaded files, and a generated picture for any other URL under /uploads/. */
export function serveStored(path: string, request: IncomingMessage, response: ServerResponse, books: Books): boolean {
  if (!path.startsWith('/uploads/')) return false
  // Films and mock web pages get their turn before the stored files, because neither needs an
  // entry in `books.files`.
  if (serveFilm(path, request, response)) return true
  const page = drawWebPage(addressOf(request))
  if (page) {
    response.writeHead(200, { 'content-type': types['.html'] }).end(page)
    return true
  }
  const file = books.files.get(path)
  // Only paths under /uploads/image/ may lack a stored file; the fallbacks below draw an SVG for
  // them.
  if (!file && !path.startsWith('/uploads/image/')) return false
  const type = file?.type ?? 'image/svg+xml'
  const body = file?.body ?? Buffer.from(drawPicture(request.url ?? path))
  response.writeHead(200, { 'content-type': type, 'cache-control': forGood, 'access-control-allow-origin': '*' }).end(body)
  return true
}

/**
 * Compressed bodies by encoding, file and modification time. A rebuilt file gets a new key, so its
 * old body is no longer served.
 */
const packed = new Map<string, Buffer>()

/** Serves a built client, compressed as the browser accepts. Files with a hash in their name are cached indefinitely. */
export function serveClient(folder: string, path: string, request: IncomingMessage, response: ServerResponse): boolean {
  // normalize() of an absolute path never climbs above its root.
  const file = join(folder, normalize(decodePath(path)), path.endsWith('/') ? 'index.html' : '')
  if (!existsSync(file) || !statSync(file).isFile()) return false

  const type = types[extname(file)] ?? 'application/octet-stream'
  const accepted = String(request.headers['accept-encoding'])
  // Images and fonts stay as they are, except SVG, which is text. Brotli wins when both are
  // accepted, and a missing header becomes the string "undefined", which matches neither.
  const encoding = !/^text|json|svg/.test(type) ? '' : /\bbr\b/.test(accepted) ? 'br' : /\bgzip\b/.test(accepted) ? 'gzip' : ''
  const key = `${encoding} ${file} ${statSync(file).mtimeMs}`
  const body = packed.get(key) ?? pack(readFileSync(file), encoding)
  packed.set(key, body)
  response.writeHead(200, {
    'content-type': type,
    'content-length': body.length,
    'cache-control': path.startsWith('/assets/') ? forGood : 'no-cache',
    vary: 'accept-encoding',
    ...(encoding && { 'content-encoding': encoding }),
  })
  response.end(body)
  return true
}

function pack(body: Buffer, encoding: string): Buffer {
  if (encoding === 'br') return brotliCompressSync(body, { params: { [constants.BROTLI_PARAM_QUALITY]: 5 } })
  return encoding === 'gzip' ? gzipSync(body) : body
}

/**
 * A malformed escape, such as in "/100%", makes decodeURIComponent throw; the path is then used
 * undecoded.
 */
function decodePath(path: string): string {
  try {
    return decodeURIComponent(path)
  } catch {
    return path
  }
}
