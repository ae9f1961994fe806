import { downloads } from '@/phone/downloads'
import { localAddress } from '@/phone/files'

/** Loads a picture for a poster. It is downloaded to a file first, because a cross-origin image would taint the canvas. */
export async function openPicture(address: string): Promise<HTMLImageElement> {
  const file = await downloads.download(address)
  if (!file?.path) throw new Error(`No picture at ${address}`)
  const picture = new Image()
  picture.src = await localAddress(file.path)
  await picture.decode()
  return picture
}

/** Draws a JPEG and returns its object URL, which keeps the file in memory until it is revoked. */
export async function drawPoster(
  width: number, height: number, draw: (context: CanvasRenderingContext2D) => void,
): Promise<string> {
  const canvas = Object.assign(document.createElement('canvas'), { width, height })
  draw(canvas.getContext('2d')!)
  const file = await new Promise<Blob | null>(resolve => canvas.toBlob(resolve, 'image/jpeg', 0.92))
  if (!file) throw new Error(`No poster of ${width} × ${height}`)
  return URL.createObjectURL(file)
}
