/** px left below the screen: a reader on the way down meets the next rows already there; one who rests causes no requests. */
const distance = { moving: 800, resting: 240 }

/**
 * Calls back when the end of a scrolling element comes near, also when its content is too short to scroll.
 * At one length of the content it calls once, and again only after the reader has scrolled away from the end;
 * an answer of false means "not now" and counts as no call.
 */
export function whenAtBottom(scroller: HTMLElement, reached: () => boolean): () => void {
  let reachedAt = -1

  const check = (near: number) => {
    const { scrollHeight, scrollTop, clientHeight } = scroller
    if (!clientHeight) return
    const left = scrollHeight - scrollTop - clientHeight
    if (left > distance.moving) reachedAt = -1
    else if (left <= near && reachedAt !== scrollHeight && reached()) reachedAt = scrollHeight
  }
  const onScroll = () => check(distance.moving)

  const lengths = new ResizeObserver(() => check(distance.resting))
  for (const content of scroller.children) lengths.observe(content)
  scroller.addEventListener('scroll', onScroll, { passive: true })
  return () => {
    lengths.disconnect()
    scroller.removeEventListener('scroll', onScroll)
  }
}
