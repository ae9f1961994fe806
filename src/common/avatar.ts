import { onScopeDispose } from 'vue'
import { post, upload } from '@/api'
import { usePage } from '@/stack/page'
import { renewAfter } from '@/stack/stack'
import { globalEvents } from './events'
import { hideLoad, reasonOf, showLoad, showToast, textOf } from './feedback'
import { jumpTo, withQuery } from './navigation'
import { updateUserInfo } from './session'

/** Removes the previous listener: several pages show the avatar, but only the last one to open the cropper gets the picture. */
let stopWaiting = () => {}

/** Returns a function that lets the user crop a picture and sets it as their avatar. */
export function useAvatarChange(changed: (avatar: string) => void): () => void {
  const page = usePage()
  let stop = () => {}
  onScopeDispose(() => stop())

  return () => {
    stopWaiting()
    stop = stopWaiting = globalEvents.on('uAvatarCropper', picture => {
      stop()
      void send(picture)
    })
    jumpTo(withQuery('/pages/cropper/cropper', { destWidth: 200, rectWidth: 200, fileType: 'jpg', path: -1 }))
  }

  async function send(picture: string) {
    showLoad('正在上传')
    const sent = upload(picture, 'file', 'image')
    void sent.ended.then(how => {
      hideLoad()
      URL.revokeObjectURL(picture)
      if (how === 'failed') showToast('图片上传失败')
    })
    const reply = await sent
    if (reply.code !== 200 || !reply.data) return showToast(reply.code === 200 ? '图片上传失败' : reasonOf(reply, '图片上传失败'))
    save(reply.data.url)
  }

  function save(avatar: string) {
    void post('postUs_changeAvatar', { image: avatar }).then(reply => {
      showToast(textOf(reply))
      if (reply.code !== 200) return
      updateUserInfo({ avatar })
      changed(avatar)
      renewAfter(page)
    })
  }
}
