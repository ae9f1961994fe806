import { onScopeDispose, reactive } from 'vue'
import { openCall, settled, upload, type Call } from '@/api'
import { messageOf } from '@/api/message'
import { mayUseCamera } from '@/common/camera'
import { hideLoad, showLoad, showToast } from '@/common/feedback'
import { album } from '@/phone/album'

interface ChosenPicture {
  state: 'chosen' | 'sending' | 'sent' | 'failed'
  /** The URL on the backend, once it is uploaded. */
  url?: string
  /** The backend's message if it refused the upload. */
  reason?: string
  /** The request client has dealt with the refusal, as it does if the session has ended. */
  told?: boolean
}

export interface PictureSettings {
  /** Uploads pictures as they are chosen, so that the form holds only uploaded ones. */
  atOnce?: boolean
  /** Also uploads pictures as they are chosen, but one that fails keeps its place and is retried when the form is sent. */
  ahead?: boolean
  /** Uploads one at a time. */
  sequential?: boolean
  /** Requests the camera permission first, and shows a toast if no picture is chosen. */
  asksForCamera?: boolean
}

/**
 * A form's pictures. The page keeps their paths in its own fields, and `<PictureSlot>` or `<PictureUpload>` changes them. They are uploaded
 * when the form is sent, each only once, however often the form is refused.
 *
 *     const pictures = useChosenPictures()
 *     pictures.sendWith([form.front, form.back], ([front, back]) => post('…', { front, back }))
 *
 * URLs that weren't chosen here, such as those of an earlier record, are passed on unchanged.
 */
export function useChosenPictures({ atOnce, ahead, sequential, asksForCamera }: PictureSettings = {}) {
  const chosen = reactive(new Map<string, ChosenPicture>())
  const addressOf = (path: string) => (chosen.has(path) ? chosen.get(path)!.url : path)
  const isLost = (path: string) => !addressOf(path) && !chosen.get(path)!.told

  async function choose(count = 1): Promise<string[]> {
    if (asksForCamera && !await mayUseCamera()) return []
    const paths = (await album.choosePictures({ count })).slice(0, count)
    if (asksForCamera && !paths.length) showToast('选择图片失败')
    paths.forEach(path => chosen.set(path, { state: 'chosen' }))
    if (ahead) await sendAll(paths, '上传中')
    return atOnce && paths.length ? store(paths, count) : paths
  }

  async function store(paths: string[], count: number) {
    await sendAll(paths, count > 1 ? '图片上传中..' : '图片上传..')
    const arrived = paths.flatMap(path => addressOf(path) ?? [])
    const lost = paths.filter(isLost)
    if (lost.length) showToast(count > 1 ? `${lost.length}张上传失败` : chosen.get(lost[0]!)!.reason || '图片上传失败')
    return arrived
  }

  async function send(path: string): Promise<void> {
    const picture = chosen.get(path)!
    picture.state = 'sending'
    const { reply, how } = await settled(upload(path, 'file', 'image'))
    if (Number(reply?.code) === 200) picture.url = reply!.data?.url
    picture.reason = reply && Number(reply.code) !== 200 ? messageOf(reply) : undefined
    picture.told = !reply && how === 'reply'
    picture.state = picture.url ? 'sent' : 'failed'
  }

  async function sendAll(paths: readonly string[], text = '图片上传..') {
    const missing = [...new Set(paths)].filter(path => !addressOf(path))
    if (!missing.length) return
    showLoad(text)
    if (sequential) for (const path of missing) await send(path)
    else await Promise.all(missing.map(send))
    hideLoad()
  }

  /** Uploads the pictures and returns their URLs in order. If one fails, shows a toast and returns undefined. */
  async function addressesOf(paths: readonly string[]): Promise<string[] | undefined> {
    await sendAll(paths)
    const addresses = paths.flatMap(path => addressOf(path) ?? [])
    if (addresses.length === paths.length) return addresses
    if (paths.some(isLost)) showToast('图片上传失败')
  }

  onScopeDispose(() => [...chosen.keys()].forEach(URL.revokeObjectURL))

  return {
    choose,
    send,
    addressesOf,
    stateOf: (path: string) => chosen.get(path)?.state ?? 'sent',
    /** Combines the uploads and the form's request into one call. The form isn't sent if an upload fails. */
    sendWith<Data>(paths: readonly string[], form: (addresses: string[]) => Call<Data>): Call<Data> {
      const { call, resolve, end } = openCall<Data>()
      void addressesOf(paths).then(addresses => {
        if (!addresses) return end('reply') // The form wasn't sent, so the outcome is known.
        const sent = form(addresses)
        void sent.then(resolve)
        void sent.ended.then(end)
      })
      return call
    },
  }
}

export type ChosenPictures = ReturnType<typeof useChosenPictures>
