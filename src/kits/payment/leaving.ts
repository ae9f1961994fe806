import { jumpTo } from '@/common/navigation'
import { onPageShow, type Page } from '@/stack/page'
import { topPage } from '@/stack/stack'

/** What follows a payment, `after` ms later. */
export interface Leaving {
  after: number
  /** The route that shows the result. A function is for what the page itself does; it isn't called once the page has closed. */
  to: string | (() => void)
  /** The page stays below the route. By default the route replaces it. */
  stays?: boolean
}

/**
 * Leaves a page after its payment. A page that is covered by then leaves when it shows again. If it was closed, the route opens all the
 * same after a success, as without it the user might buy again; but never above a page that the user has opened since. `onReturn` runs if
 * the page shows again afterwards.
 */
export function useLeaving(page: Page, onReturn: () => void) {
  let timer: ReturnType<typeof setTimeout>
  let next: (() => void) | undefined

  onPageShow(() => {
    const step = next
    next = undefined
    step?.()
  })

  /** A later result replaces an earlier one that hasn't been shown yet. */
  return ({ after, to, stays }: Leaving, isPaid = true) => {
    const leave = () => {
      if (typeof to === 'string') jumpTo(to, stays ? 1 : 4)
      else to()
      next = onReturn
    }
    clearTimeout(timer)
    timer = setTimeout(() => {
      if (page.shown) leave()
      else if (!page.closed) next = leave
      else if (isPaid && typeof to === 'string' && !(Number(topPage()?.id) > page.id)) jumpTo(to)
    }, after)
  }
}
