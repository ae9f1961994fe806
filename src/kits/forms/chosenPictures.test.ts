/*
 * Drives `useChosenPictures` with a fake album, camera permission and upload, to check when
 * pictures are uploaded, when the form is sent and what the user is told. Each fake upload waits
 * in `uploads` until the test calls its function, with a reply or, for a failed request, without
 * one, so the test decides in which order they end. Toasts collect in `phone.said`, which is
 * emptied before each test along with `uploads`.
 */
import { effectScope } from 'vue'
import { beforeEach, expect, it, vi } from 'vitest'
import { openCall, type CallEnd, type UploadResult } from '@/api'
import { useChosenPictures, type PictureSettings } from './chosenPictures'

/**
 * Vitest moves `vi.mock` above the imports, so the state its factories use is hoisted as well.
 */
const phone = vi.hoisted(() => ({ album: [] as string[], camera: 1, said: [] as string[] }))
vi.mock('@/phone/album', () => ({ album: { choosePictures: async () => phone.album } }))
vi.mock('@/phone/permissions', () => ({ permissions: { request: async () => phone.camera } }))
vi.mock('@/common/feedback', () => ({ showLoad: vi.fn(), hideLoad: vi.fn(), showToast: (text: string) => phone.said.push(text) }))

/** Pending uploads by file path. */
const uploads = new Map<string, (reply?: Partial<UploadResult>) => void>()
vi.mock('@/api', async importOriginal => ({
  ...await importOriginal<object>(),
  upload: (path: string) => {
    const { call, resolve, end } = openCall<UploadResult['data']>()
    uploads.set(path, reply => {
      // A path that is still in the map is thus a pending upload, which the check for `['other']`
      // below relies on.
      uploads.delete(path)
      if (reply) resolve(reply as UploadResult)
      end(reply ? 'reply' : 'failed')
    })
    return call
  },
}))

const settled = () => new Promise(done => setTimeout(done))
const stored = (path: string) => ({ code: 200, data: { url: `https://kept/${path}` } })

function setUp(settings?: PictureSettings) {
  // The composable registers an `onScopeDispose`, which needs an active scope.
  const pictures = effectScope().run(() => useChosenPictures(settings))!
  const choose = (...paths: string[]) => (phone.album = paths, pictures.choose(paths.length))
  return { pictures, choose }
}

beforeEach(() => {
  uploads.clear()
  Object.assign(phone, { camera: 1, said: [] })
})

it('sends a form with its pictures in order, uploads each once, and sends nothing while one is missing', async () => {
  const { pictures, choose } = setUp()
  const [front, back] = await choose('front', 'back')
  const forms: string[][] = []
  const ends: CallEnd[] = []
  const send = (...paths: string[]) => void pictures.sendWith(paths, addresses => {
    forms.push(addresses)
    const { call, end } = openCall()
    end('failed')
    return call
  }).ended.then(end => ends.push(end))

  send('https://kept/before', front!, back!)
  uploads.get('back')!(stored('back'))
  // The URL in a refused reply must not count: only code 200 sets `url`, so `front` ends as failed
  // and the form stays unsent.
  uploads.get('front')!({ code: 500, msg: 'no', data: { url: 'https://kept/nothing' } })
  await settled()
  expect([forms, ends, phone.said]).toEqual([[], ['reply'], ['图片上传失败']])
  expect([front!, back!].map(pictures.stateOf)).toEqual(['failed', 'sent'])

  const [other] = await choose('other')
  send('https://kept/before', other!, back!)
  // `back` kept its URL from the first attempt, so only the new picture is uploaded.
  expect([...uploads.keys()]).toEqual(['other'])
  uploads.get('other')!(stored('other'))
  await settled()
  expect([forms, ends[1]]).toEqual([[['https://kept/before', 'https://kept/other', 'https://kept/back']], 'failed'])
})

it('uploads pictures as they are chosen and reports how many failed', async () => {
  const { choose } = setUp({ atOnce: true, asksForCamera: true })
  const chosen = choose('a', 'b', 'c')
  // `choose` awaits the camera permission and the album first, so the uploads exist only after
  // this pause.
  await settled()
  uploads.get('c')!(stored('c'))
  uploads.get('b')!()
  uploads.get('a')!(stored('a'))
  expect(await chosen).toEqual(['https://kept/a', 'https://kept/c'])

  const single = choose('d')
  await settled()
  uploads.get('d')!({ code: 400, msg: '图片太大' })
  expect(await single).toEqual([])

  const refused = choose('f', 'g')
  await settled()
  for (const path of ['f', 'g']) uploads.get(path)!({ code: 400, msg: '图片太大' })
  expect(await refused).toEqual([])
  phone.camera = -1
  expect(await choose('e')).toEqual([])
  expect(phone.said).toEqual(['1张上传失败', '图片太大', '2张上传失败', '相机权限权限已被拒绝'])
})
