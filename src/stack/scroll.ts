/**
 * Calls back when the end of a scrolling element comes near, also when its content is too short to scroll.
 * At one length of the content it calls once, and again only after the reader has scrolled away from the end;
 * an answer of false means "not now" and counts as no call.
 */
export function whenAtBottom(scroller: HTMLElement, reached: () => boolean, distance = 240): () => void {
  let reachedAt = -1

  const check = () => {
    const { scrollHeight, scrollTop, clientHeight } = scroller
    if (!clientHeight) return
    if (scrollHeight - scrollTop - clientHeight > distance) reachedAt = -1
    else if (reachedAt !== scrollHeight && reached()) reachedAt = scrollHeight
  }

  const lengths = new ResizeObserver(check)
  for (const content of scroller.children) lengths.observe(content)
  scroller.addEventListener('scroll', check, { passive: true })
  return () => {
    lengths.disconnect()
    scroller.removeEventListener('scroll', check)
  }
}
