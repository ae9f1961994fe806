import { computed, ref, watch } from 'vue'
import { get, post } from '@/api'
import { handCopy, showToast, textOf } from '@/common/feedback'
import { useLoaded } from '@/common/loaded'
import { askForLogin, goBack, onReturnFromLogin } from '@/common/navigation'
import { isLogin } from '@/common/session'
import { useWriteLock } from '@/common/writeLock'
import { sharedPage } from '@/kits/media/sharedPage'
import { onPageLoad, usePage, usePageTimer } from '@/stack/page'
import type { SchoolItem } from '../school'

export interface ArticleDetail extends SchoolItem {
  publisher: string
  publisher_avatar?: string
  /** HTML. */
  content?: string
  /** The video URL. */
  url?: string
  /** The link that sharing copies, and the share description. */
  share_url?: string
  share_content?: string
}

/** Loads the article or video of a detail page and provides the reader's actions. */
export function useSchoolItem(address: string) {
  const id = usePage().query.text('articleId')
  const later = usePageTimer()
  const item = useLoaded(options => get<ArticleDetail>('getBu_detail', { id }, options))
  const lock = useWriteLock()
  onPageLoad(item.load)
  onReturnFromLogin(item.load)
  watch(() => item.final, final => {
    if (!final) return
    showToast(item.error!)
    later(1500, goBack)
  })

  const liked = computed(() => Number(item.value?.is_praise) === 1)

  function like() {
    if (!isLogin()) return askForLogin()
    const add = !liked.value
    void lock.send(() => post('postBu_praise', { id: item.value!.id, type: add ? 'add' : 'del' }))?.then(reply => {
      if (reply.code !== 200) return
      const now = item.value!
      item.value = { ...now, is_praise: Number(add), praise: Number(now.praise) + (add ? 1 : -1) }
      showToast(textOf(reply))
    })
  }

  /** A share is counted only if there was a link to copy. */
  function share() {
    if (!isLogin()) return askForLogin()
    const now = item.value!
    handCopy(now.share_url)
    if (!now.share_url) return
    item.value = { ...now, share: Number(now.share) + 1 }
    void post('postBu_share', { id: now.id }, { warning: false })
  }

  const sharing = ref(false)
  const shareCon = computed(() => item.value && {
    title: item.value.title, desc: item.value.share_content, imageUrl: item.value.image, href: sharedPage(address, { articleId: id }),
  })

  return { item, liked, like, share, sharing, shareCon }
}
