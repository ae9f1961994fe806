/** Opens photos beside the page, which a photo of many megapixels would stop for a second on a slow phone. */
export interface ShrinkRequest {
  file: Blob
  /** What the shorter side keeps, in pixels. */
  side: number
}

onmessage = async ({ data: { file, side } }: MessageEvent<ShrinkRequest>) => {
  try {
    const photo = await createImageBitmap(file)
    const shrink = side / Math.min(photo.width, photo.height)
    const picture = shrink >= 1 ? photo : await createImageBitmap(photo, {
      resizeWidth: Math.round(photo.width * shrink), resizeHeight: Math.round(photo.height * shrink), resizeQuality: 'medium',
    })
    postMessage(picture, { transfer: [picture] })
  } catch {
    postMessage(null)
  }
}
