import { crc32, deflateSync, inflateSync } from 'node:zlib'

/** Compresses a PNG's pixel data again, losslessly. A canvas encodes for speed, and its files are about twice as large. */
export function recompress(png: Buffer): Buffer {
  // After the signature, each chunk is its data's length, its type, the data and a checksum.
  const chunks: Buffer[] = []
  for (let at = 8; at < png.length; at += chunks.at(-1)!.length) chunks.push(png.subarray(at, at + png.readUInt32BE(at) + 12))
  const isPixels = (chunk: Buffer) => chunk.toString('latin1', 4, 8) === 'IDAT'

  const stored = Buffer.concat(chunks.filter(isPixels).map(chunk => chunk.subarray(8, -4)))
  const pixels = deflateSync(inflateSync(stored), { level: 7, memLevel: 9 })
  const chunk = Buffer.concat([Buffer.alloc(4), Buffer.from('IDAT'), pixels, Buffer.alloc(4)])
  chunk.writeUInt32BE(pixels.length)
  chunk.writeUInt32BE(crc32(chunk.subarray(4, -4)), chunk.length - 4)
  const first = chunks.findIndex(isPixels)
  return Buffer.concat([png.subarray(0, 8), ...chunks.slice(0, first), chunk, ...chunks.slice(first).filter(each => !isPixels(each))])
}
