/** Decodes and downscales photos in a worker: on a slow phone, a large photo would block the page for a second. */
export interface ShrinkRequest {
  file: Blob
  /** The target length of the shorter side, in pixels. */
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
