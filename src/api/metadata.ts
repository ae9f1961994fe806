/**
 * Returns the picture or video without the metadata that cameras add, such as where it was taken and with which phone. The pixels aren't
 * touched, and a picture keeps its rotation. Files of other types, such as GIF and TIFF, are returned as they are.
 */
export async function withoutMetadata(file: Blob): Promise<Blob> {
  const start = new Uint8Array(await file.slice(0, 12).arrayBuffer())
  const text = String.fromCharCode(...start)
  const clean = start[0] === 0xff && start[1] === 0xd8 ? cleanJpeg
    : text.startsWith('\x89PNG') ? cleanPng
      : text.startsWith('RIFF') && text.endsWith('WEBP') ? cleanWebP
        : undefined
  if (clean) return new Blob(clean(new Uint8Array(await file.arrayBuffer())), { type: file.type })
  return /^....(ftyp|moov|wide|mdat|free|skip)/s.test(text) ? cleanBoxes(file) : file
}

type Bytes = Uint8Array<ArrayBuffer>

const viewOf = ({ buffer, byteOffset, byteLength }: Bytes) => new DataView(buffer, byteOffset, byteLength)
const textAt = (bytes: Bytes, at: number, length = 4) => String.fromCharCode(...bytes.subarray(at, at + length))

/** The rotation code (1 to 8) in Exif data, which starts with a TIFF header. 1, upright, if there is none. */
function rotationIn(exif: Bytes): number {
  const view = viewOf(exif)
  const little = exif[0] === 0x49
  const read = (at: number) => (at + 2 <= exif.length ? view.getUint16(at, little) : 0)
  const directory = exif.length < 8 ? 0 : view.getUint32(4, little)
  for (let entry = 0; entry < read(directory); entry++) {
    const at = directory + 2 + entry * 12
    if (read(at) === 0x112) return read(at + 8) || 1
  }
  return 1
}

/** Exif data with nothing but a rotation; empty if the picture is upright. */
const rotationAlone = (exif: Bytes): Bytes => {
  const rotation = rotationIn(exif)
  return rotation === 1 ? new Uint8Array()
    : Uint8Array.of(0x4d, 0x4d, 0, 0x2a, 0, 0, 0, 8, 0, 1, 1, 0x12, 0, 3, 0, 0, 0, 1, 0, rotation, 0, 0, 0, 0, 0, 0)
}

/** A JPEG is a list of segments. The last, the pixels, has no length; phones append a preview or a video to it. */
function cleanJpeg(data: Bytes): Bytes[] {
  const kept = [data.subarray(0, 2)]
  let at = 2
  while (data[at] === 0xff) {
    const marker = data[at + 1]!
    if (marker === 0xff) {
      at++ // A fill byte.
      continue
    }
    if (marker === 0xd9) return [...kept, data.subarray(at, at + 2)]
    const length = data[at + 2]! << 8 | data[at + 3]!
    const end = marker === 0xda ? endOfPixels(data, at + 2 + length) : at + 2 + length
    if (!(end <= data.length)) break
    const segment = data.subarray(at, end)
    if (marker === 0xe1 && textAt(segment, 4) === 'Exif') {
      const exif = rotationAlone(segment.subarray(10))
      if (exif.length) kept.push(Uint8Array.of(0xff, 0xe1, 0, exif.length + 8, 0x45, 0x78, 0x69, 0x66, 0, 0), exif)
    }
    // Segments 0xe0 to 0xef are for applications. The pixels need those of JFIF, the colour profile and Adobe's colour transform.
    const isMetadata = marker === 0xfe || marker > 0xe0 && marker < 0xf0 && marker !== 0xee && textAt(segment, 4) !== 'ICC_'
    if (!isMetadata) kept.push(segment)
    at = end
  }
  return [...kept, data.subarray(at)]
}

/** Among the pixels, 0xff is followed by 0 or by a restart marker. */
function endOfPixels(data: Bytes, from: number): number {
  for (let at = from; ; at += 2) {
    at = data.indexOf(0xff, at)
    if (at < 0) return data.length
    const next = data[at + 1]!
    if (next && (next & 0xf8) !== 0xd0) return at
  }
}

/** A PNG is a list of chunks: length, type, data, checksum. */
function cleanPng(data: Bytes): Bytes[] {
  const view = viewOf(data)
  const kept = [data.subarray(0, 8)]
  for (let at = 8, end; at + 12 <= data.length; at = end) {
    end = at + 12 + view.getUint32(at)
    const type = textAt(data, at + 4)
    if (type === 'eXIf') {
      const exif = rotationAlone(data.subarray(at + 8, end - 4))
      if (exif.length) kept.push(pngChunk(type, exif))
    } else if (!['tEXt', 'zTXt', 'iTXt', 'tIME'].includes(type)) kept.push(data.subarray(at, end))
    if (type === 'IEND') break
  }
  return kept
}

function pngChunk(type: string, content: Bytes): Bytes {
  const chunk = new Uint8Array(content.length + 12)
  const view = viewOf(chunk)
  view.setUint32(0, content.length)
  chunk.set(Array.from(type, letter => letter.charCodeAt(0)), 4)
  chunk.set(content, 8)
  view.setUint32(content.length + 8, checksum(chunk.subarray(4, -4)))
  return chunk
}

/** CRC-32. */
function checksum(bytes: Bytes): number {
  let sum = -1
  for (const byte of bytes) {
    sum ^= byte
    for (let bit = 0; bit < 8; bit++) sum = sum >>> 1 ^ (sum & 1 ? 0xedb88320 : 0)
  }
  return ~sum >>> 0
}

/** A WebP is a list of chunks: type, length, data, and a byte that makes the length even. */
function cleanWebP(data: Bytes): Bytes[] {
  const view = viewOf(data)
  const kept: Bytes[] = []
  let flags: Bytes | undefined
  let rotation: Bytes = new Uint8Array()
  for (let at = 12, end; at + 8 <= data.length; at = end) {
    const length = view.getUint32(at + 4, true)
    end = at + 8 + length + length % 2
    const type = textAt(data, at)
    const chunk = data.slice(at, end)
    if (type === 'VP8X') flags = chunk
    if (type === 'EXIF') {
      const isNamed = textAt(chunk, 8) === 'Exif' // Some programs write the name as in a JPEG.
      rotation = rotationAlone(chunk.subarray(isNamed ? 14 : 8))
    } else if (type !== 'XMP ') kept.push(chunk)
  }
  if (rotation.length) kept.push(Uint8Array.of(0x45, 0x58, 0x49, 0x46, rotation.length, 0, 0, 0), rotation)
  if (flags) flags[8] = flags[8]! & ~0xc | (rotation.length ? 8 : 0)
  const head = data.slice(0, 12)
  viewOf(head).setUint32(4, kept.reduce((sum, { length }) => sum + length, 4), true)
  return [head, ...kept]
}

interface Box { type: string; start: number; content: number; end: number }

/** The box at `start`, by its first 16 bytes: length, type, and a longer length if the first one is 1. */
function boxAt(head: Bytes, start: number, limit: number): Box {
  const view = viewOf(head)
  const size = view.getUint32(0)
  const type = textAt(head, 4)
  if (size === 1 && head.length === 16) return { type, start, content: start + 16, end: start + Number(view.getBigUint64(8)) }
  return { type, start, content: start + 8, end: size ? start + size : limit }
}

/** The boxes inside `data`, with their positions in it. */
function boxesIn(data: Bytes, from = 0, to = data.length): Box[] {
  const boxes = []
  for (let at = from; at + 8 <= to;) {
    const box = boxAt(data.subarray(at, at + 16), at, to)
    if (box.end <= at || box.end > to) break
    boxes.push(box)
    at = box.end
  }
  return boxes
}

/**
 * Videos (MP4, MOV) and HEIC pictures consist of boxes that refer to each other by position, so metadata is overwritten, not removed. Only
 * the boxes that can hold it are loaded, because a video can be larger than the memory.
 */
async function cleanBoxes(file: Blob): Promise<Blob> {
  const parts: (Blob | Bytes)[] = []
  const blanks: Blank[] = []
  let at = 0
  while (at + 8 <= file.size) {
    const { type, end } = boxAt(new Uint8Array(await file.slice(at, at + 16).arrayBuffer()), at, file.size)
    if (end <= at) break
    if (['moov', 'uuid', 'meta'].includes(type)) {
      const data = new Uint8Array(await file.slice(at, end).arrayBuffer())
      if (type === 'meta') blanks.push(...blanksIn(data, at))
      else blankDescriptions(data)
      parts.push(data)
    } else parts.push(file.slice(at, end))
    at = end
  }
  const whole = new Blob([...parts, file.slice(at)], { type: file.type })
  return blanks.reduce((before, { start, bytes }) =>
    new Blob([before.slice(0, start), bytes, before.slice(start + bytes.length)], { type: file.type }), whole)
}

/** Turns the descriptions of a video and of its tracks into free space. */
function blankDescriptions(data: Bytes, from = 0, to = data.length): void {
  for (const { type, start, content, end } of boxesIn(data, from, to)) {
    if (type === 'moov' || type === 'trak') blankDescriptions(data, content, end)
    if (!['udta', 'meta', 'uuid'].includes(type)) continue
    data.set([0x66, 0x72, 0x65, 0x65], start + 4)
    data.fill(0, content, end)
  }
}

interface Blank { start: number; bytes: Bytes }

/** Exif data without a field, after the distance to its TIFF header. Some programs refuse a picture whose Exif data is invalid. */
const emptyExif = Uint8Array.of(0, 0, 0, 0, 0x4d, 0x4d, 0, 0x2a, 0, 0, 0, 8, 0, 0, 0, 0, 0, 0)

/** What to write over the Exif and XMP data of a HEIC picture. `data` is the box that describes the file, and starts at `offset`. */
function blanksIn(data: Bytes, offset: number): Blank[] {
  const view = viewOf(data)
  const parts = boxesIn(data, 12)
  const [list, places, inner] = ['iinf', 'iloc', 'idat'].map(type => parts.find(part => part.type === type))
  if (!list || !places) return []

  const types = new Map<number, string>()
  for (const { content } of boxesIn(data, list.content + (data[list.content] ? 8 : 6), list.end)) {
    const wide = data[content]! > 2
    types.set(wide ? view.getUint32(content + 4) : view.getUint16(content + 4), textAt(data, content + (wide ? 10 : 8)))
  }

  let at = places.content
  const read = (size: number): number => {
    at += size
    if (size === 8) return Number(view.getBigUint64(at - 8))
    return size === 4 ? view.getUint32(at - 4) : size === 2 ? view.getUint16(at - 2) : size ? data[at - 1]! : 0
  }
  const version = read(1)
  at += 3
  const [sizes, moreSizes] = [read(1), read(1)]
  const wide = version > 1 ? 4 : 2
  const blanks: Blank[] = []
  for (let count = read(wide); count > 0; count--) {
    const type = types.get(read(wide))
    const inside = version > 0 && (read(2) & 15) === 1
    read(2)
    const base = read(moreSizes >> 4) + (inside && inner ? offset + inner.content : 0)
    for (let extents = read(2); extents > 0; extents--) {
      if (version > 0) read(moreSizes & 15)
      const start = base + read(sizes >> 4)
      const length = read(sizes & 15)
      if (type !== 'Exif' && type !== 'mime') continue
      const bytes = new Uint8Array(length).fill(0x20)
      if (type === 'Exif') bytes.fill(0).set(emptyExif.subarray(0, length))
      blanks.push({ start, bytes })
    }
  }
  return blanks
}
