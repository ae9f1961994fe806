import type { Page } from './page'

export type Motion = 'slide' | 'back' | 'fade' | 'uncover' | 'none'

const easing = 'cubic-bezier(0.25, 0.8, 0.3, 1)'
const right = { transform: 'translate3d(100%, 0, 0)' }
const aside = { transform: 'translate3d(-24%, 0, 0)' }
const place = { transform: 'translate3d(0, 0, 0)' }

/** Keyframes of the entering and the leaving page. */
const motions: Record<Exclude<Motion, 'none'>, { comes: Keyframe[]; goes?: Keyframe[] }> = {
  slide: { comes: [right, place], goes: [place, aside] },
  back: { comes: [aside, place], goes: [place, right] },
  fade: { comes: [{ opacity: 0 }, { opacity: 1 }] },
  uncover: { comes: [place, place], goes: [{ opacity: 1 }, { opacity: 0 }] },
}

/** Resolves after the next layout and paint. The timeout covers a client in the background, which renders no frames. */
const drawn = () => new Promise<void>(resolve => {
  requestAnimationFrame(() => setTimeout(resolve))
  setTimeout(resolve, 150)
})

/** Animates only transform and opacity, which need no layout or repaint of the page. */
export async function slide(motion: Motion, comes?: Page, goes?: Page): Promise<void> {
  if (motion === 'none' || !goes || comes === goes) return
  if (matchMedia('(prefers-reduced-motion: reduce)').matches) return
  const frames = motions[motion]
  // The first paint is the expensive one, so it happens at the start position, before the animation begins.
  Object.assign(comes?.element?.style ?? {}, frames.comes[0])
  await drawn()
  Object.assign(comes?.element?.style ?? {}, { transform: '', opacity: '' })
  const moves = [comes?.element?.animate(frames.comes, { duration: 280, easing, fill: 'backwards' })]
  // The leaving page stays at its end position until it is removed.
  if (frames.goes) moves.push(goes.element?.animate(frames.goes, { duration: 280, easing, fill: 'both' }))
  await Promise.all(moves.map(move => move?.finished.catch(() => {})))
  if (motion === 'slide') moves[1]?.cancel()
}
