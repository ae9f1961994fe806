/**
 * Calls `reached` when a scroller is near its end, also if its content is too short to scroll. It fires once per content height, and again
 * only after the user has scrolled away from the end. If `reached` returns false ("not now"), the call doesn't count.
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
