import { jumpTo } from '@/common/navigation'
import { onPageShow, type Page } from '@/stack/page'

/** What follows a payment, `after` ms later: a route that replaces the page, or a callback. */
export interface Leaving {
  after: number
  to: string | (() => void)
}

/**
 * Leaves a page after its payment. A page that is covered by then leaves when it shows again; if it was closed, the result opens all the
 * same: without it the user might buy again. `onReturn` runs if the page shows again afterwards.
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
  return ({ after, to }: Leaving) => {
    const leave = () => {
      if (typeof to === 'string') jumpTo(to, 4)
      else to()
      next = onReturn
    }
    clearTimeout(timer)
    timer = setTimeout(() => {
      if (page.shown) leave()
      else if (page.closed && typeof to === 'string') jumpTo(to)
      else next = leave
    }, after)
  }
}
