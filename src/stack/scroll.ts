/**
 * Calls `reached` when a scroller is near its end, also if its content is too short to scroll. It fires again only after the user has
 * scrolled away from the end, or content was added below the viewport. If `reached` returns false ("not now"), the call doesn't count.
 */
export function whenAtBottom(scroller: HTMLElement, reached: () => boolean, distance = 240): () => void {
  let reachedAt = -1
  let [top, left] = [0, 0]

  const check = () => {
    const { scrollHeight, scrollTop, clientHeight } = scroller
    if (!clientHeight) return
    const before = { top, left }
    top = scrollTop
    left = scrollHeight - scrollTop - clientHeight
    // Content was added above the viewport, and the browser moved the viewport along with it (scroll anchoring).
    const moved = top > before.top && Math.abs(left - before.left) < 2
    if (left > distance) reachedAt = -1
    else if (reachedAt !== scrollHeight && (moved || reached())) reachedAt = scrollHeight
  }

  const lengths = new ResizeObserver(check)
  for (const content of scroller.children) lengths.observe(content)
  scroller.addEventListener('scroll', check, { passive: true })
  return () => {
    lengths.disconnect()
    scroller.removeEventListener('scroll', check)
  }
}
