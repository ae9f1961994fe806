import { onScopeDispose, reactive } from 'vue'
import { upload, type CallEnd } from '@/api'
import { hideLoad, showLoad, showToast } from '@/common/feedback'

export interface ChosenPicture {
  /** Where it lies on the phone. */
  path: string
  state: 'chosen' | 'sending' | 'sent' | 'failed'
  /** Its address once it is sent. */
  url?: string
}

type Ended = { ended: Promise<CallEnd> }

/** Pictures that go along with a form: chosen now, uploaded when the form is sent, each of them once. */
export function useChosenPictures() {
  const list = reactive<ChosenPicture[]>([])

  async function send(picture: ChosenPicture): Promise<void> {
    picture.state = 'sending'
    const call = upload(picture.path, 'file', 'image')
    void call.then(({ data }) => void (picture.url = data?.url))
    await call.ended
    picture.state = picture.url ? 'sent' : 'failed'
  }

  function remove(index: number) {
    for (const { path } of list.splice(index, 1)) URL.revokeObjectURL(path)
  }

  /** The addresses, joined in the order of the grid; nothing while one is missing. */
  async function uploaded(): Promise<string | undefined> {
    const missing = list.filter(({ url }) => !url)
    if (missing.length) {
      showLoad('图片上传..')
      await Promise.all(missing.map(send))
      hideLoad()
    }
    if (list.every(({ url }) => url)) return list.map(({ url }) => url).join()
    showToast('图片上传失败')
  }

  onScopeDispose(() => list.forEach(({ path }) => URL.revokeObjectURL(path)))

  return {
    list,
    add: (paths: readonly string[]) => void list.push(...paths.map(path => ({ path, state: 'chosen' as const }))),
    remove,
    send,
    /** For a write lock: sends the form once all pictures have arrived, and not at all when one hasn't. */
    sendWith: (form: (addresses: string) => Ended): Ended => ({
      // A form that wasn't sent leaves nothing unclear.
      ended: uploaded().then(addresses => (addresses === undefined ? 'reply' : form(addresses).ended)),
    }),
  }
}

export type ChosenPictures = ReturnType<typeof useChosenPictures>
