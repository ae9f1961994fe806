import { onScopeDispose, reactive } from 'vue'
import { openCall, settled, upload, type Call } from '@/api'
import { messageOf } from '@/api/message'
import { mayUseCamera } from '@/common/camera'
import { hideLoad, showLoad, showToast } from '@/common/feedback'
import { album } from '@/phone/album'

interface ChosenPicture {
  state: 'chosen' | 'sending' | 'sent' | 'failed'
  /** Where the backend keeps it, once it is sent. */
  url?: string
  /** What the backend said to one that it refused. */
  reason?: string
}

export interface PictureSettings {
  /** Uploads pictures as they are chosen, so that the form holds nothing but stored ones. */
  atOnce?: boolean
  /** Uploads them as they are chosen, too, but one that got lost keeps its place: it is sent again with the form. */
  ahead?: boolean
  /** One upload after the other. */
  sequential?: boolean
  /** Asks for the camera first, and says so where none was chosen. */
  asksForCamera?: boolean
}

/**
 * The pictures of a form. The page holds their addresses under the names of its own fields, and `<PictureSlot>` or
 * `<PictureUpload>` changes them; they are uploaded when the form is sent, each of them once, however often it is refused.
 *
 *     const pictures = useChosenPictures()
 *     pictures.sendWith([form.front, form.back], ([front, back]) => post('…', { front, back }))
 *
 * Addresses that weren't chosen here, of an earlier record for example, are taken as they are.
 */
export function useChosenPictures({ atOnce, ahead, sequential, asksForCamera }: PictureSettings = {}) {
  const chosen = reactive(new Map<string, ChosenPicture>())
  const addressOf = (path: string) => (chosen.has(path) ? chosen.get(path)!.url : path)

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
    const lost = paths.length - arrived.length
    if (lost) showToast(arrived.length ? `${lost}张上传失败` : (count === 1 && chosen.get(paths[0]!)!.reason) || '图片上传失败')
    return arrived
  }

  async function send(path: string): Promise<void> {
    const picture = chosen.get(path)!
    picture.state = 'sending'
    const { reply } = await settled(upload(path, 'file', 'image'))
    if (Number(reply?.code) === 200) picture.url = reply!.data?.url
    picture.reason = reply && Number(reply.code) !== 200 ? messageOf(reply) : undefined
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

  /** Where the backend keeps them, in their order; nothing while one is missing, of which the user is told. */
  async function addressesOf(paths: readonly string[]): Promise<string[] | undefined> {
    await sendAll(paths)
    const addresses = paths.flatMap(path => addressOf(path) ?? [])
    if (addresses.length === paths.length) return addresses
    showToast('图片上传失败')
  }

  onScopeDispose(() => [...chosen.keys()].forEach(URL.revokeObjectURL))

  return {
    choose,
    send,
    addressesOf,
    stateOf: (path: string) => chosen.get(path)?.state ?? 'sent',
    /** Makes one call of the uploads and the form: nothing is sent while a picture is missing. */
    sendWith<Data>(paths: readonly string[], form: (addresses: string[]) => Call<Data>): Call<Data> {
      const { call, resolve, end } = openCall<Data>()
      void addressesOf(paths).then(addresses => {
        if (!addresses) return end('reply') // A form that wasn't sent leaves nothing unclear.
        const sent = form(addresses)
        void sent.then(resolve)
        void sent.ended.then(end)
      })
      return call
    },
  }
}

export type ChosenPictures = ReturnType<typeof useChosenPictures>
