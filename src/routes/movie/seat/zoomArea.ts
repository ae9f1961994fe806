import { onBeforeUnmount, onMounted, type Ref } from 'vue'

interface Point {
  x: number
  y: number
}

interface View extends Point {
  scale: number
}

interface Settings {
  /** The viewport, and the content that moves in it. The content is as wide as the viewport. */
  box: Readonly<Ref<HTMLElement | null>>
  content: Readonly<Ref<HTMLElement | null>>
  least: number
  most: () => number
  /** Renders a view. Called on every frame of a gesture. */
  draw: (view: View, moving: boolean) => void
}

/** A movement of fewer px than this is a tap. */
const slack = 6

/** Drag with inertia and pinch zoom, clamped to the viewport's edges. */
export function useZoomArea({ box, content, least, most, draw }: Settings) {
  const view: View = { x: 0, y: 0, scale: 1 }
  const fingers = new Map<number, Point>()
  let moving = false
  /** The current touch is a drag, not a tap. */
  let drags = false
  let speed = { x: 0, y: 0 }
  let movedAt = 0
  let gliding = 0

  const within = (at: number, room: number) => Math.min(Math.max(at, Math.min(0, room)), Math.max(0, room) / 2)

  function place(x: number, y: number, scale = view.scale) {
    const { clientWidth, clientHeight } = box.value!
    Object.assign(view, {
      x: within(x, clientWidth * (1 - scale)), y: within(y, clientHeight - content.value!.offsetHeight * scale), scale,
    })
    draw(view, moving)
  }

  /** Scales the content so that what was at `before` is now at `at`, both in the window's coordinates. */
  function zoom(scale: number, at: Point, before = at) {
    const { left, top } = box.value!.getBoundingClientRect()
    const grown = scale / view.scale
    place(at.x - left - (before.x - left - view.x) * grown, at.y - top - (before.y - top - view.y) * grown, scale)
  }

  /** The fingers' midpoint and distance. */
  function grip() {
    const [a, b = a] = [...fingers.values()]
    return { x: (a!.x + b!.x) / 2, y: (a!.y + b!.y) / 2, apart: Math.hypot(a!.x - b!.x, a!.y - b!.y) }
  }

  function down({ pointerId, clientX: x, clientY: y }: PointerEvent) {
    cancelAnimationFrame(gliding)
    drags = moving
    fingers.set(pointerId, { x, y })
    speed = { x: 0, y: 0 }
  }

  function move({ pointerId, clientX: x, clientY: y, timeStamp }: PointerEvent) {
    const finger = fingers.get(pointerId)
    if (!finger) return
    if (!moving) {
      if (fingers.size < 2 && Math.hypot(x - finger.x, y - finger.y) < slack) return
      moving = drags = true
      fingers.forEach((_, id) => box.value!.setPointerCapture(id))
    }
    const before = grip()
    fingers.set(pointerId, { x, y })
    const now = grip()
    zoom(before.apart ? Math.min(most(), Math.max(least, view.scale * now.apart / before.apart)) : view.scale, now, before)

    const passed = Math.max(1, timeStamp - movedAt)
    movedAt = timeStamp
    const blend = (old: number, moved: number) => old * 0.4 + moved / passed * 0.6
    speed = fingers.size > 1 ? { x: 0, y: 0 } : { x: blend(speed.x, now.x - before.x), y: blend(speed.y, now.y - before.y) }
  }

  function up({ pointerId, timeStamp }: PointerEvent) {
    if (!fingers.delete(pointerId) || fingers.size || !moving) return
    if (timeStamp - movedAt > 60) speed = { x: 0, y: 0 }
    glide(performance.now())
  }

  function glide(last: number) {
    gliding = requestAnimationFrame(now => {
      const passed = Math.max(0, now - last)
      const slower = Math.exp(-passed / 325)
      const { x, y } = view
      place(x + speed.x * passed, y + speed.y * passed)
      speed = { x: speed.x * slower, y: speed.y * slower }
      const stands = passed > 0 && view.x === x && view.y === y
      if (!stands && Math.hypot(speed.x, speed.y) > 0.02) return glide(now)
      moving = false
      draw(view, moving)
    })
  }

  /** Zooms in to `scale` around a point, unless the content is about as large already. */
  function enlarge(scale: number, at: Point) {
    const before = view.scale
    if (scale < before * 1.3) return
    const begun = performance.now()
    const step = (now: number) => {
      const part = Math.min(1, Math.max(0, now - begun) / 200)
      moving = part < 1
      zoom(before + (scale - before) * part * (2 - part), at)
      if (moving) gliding = requestAnimationFrame(step)
    }
    gliding = requestAnimationFrame(step)
  }

  let sizes: ResizeObserver | undefined
  onMounted(() => {
    const window = box.value!
    window.addEventListener('pointerdown', down)
    window.addEventListener('pointermove', move)
    window.addEventListener('pointerup', up)
    window.addEventListener('pointercancel', up)
    window.addEventListener('click', event => drags && event.stopPropagation(), { capture: true })
    place(0, 0)
    sizes = new ResizeObserver(() => place(view.x, view.y))
    sizes.observe(window)
  })
  onBeforeUnmount(() => {
    cancelAnimationFrame(gliding)
    sizes?.disconnect()
  })

  return { enlarge }
}
