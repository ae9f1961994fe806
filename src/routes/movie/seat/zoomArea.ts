import { onBeforeUnmount, onMounted, type Ref } from 'vue'

interface View {
  x: number
  y: number
  scale: number
}

interface Settings {
  /** The viewport, and the content that moves in it. The content is as wide as the viewport. */
  box: Readonly<Ref<HTMLElement | null>>
  content: Readonly<Ref<HTMLElement | null>>
  least: number
  most: number
  /** The maximum initial scale. The content opens centred and zoomed to the viewport's height. */
  mostAtStart: number
  /** Renders a view. Called on every frame of a gesture. */
  draw: (view: View, moving: boolean) => void
}

/** A movement of fewer px than this is a tap. */
const slack = 6

/** Drag with inertia and pinch zoom, clamped to the viewport's edges. */
export function useZoomArea({ box, content, least, most, mostAtStart, draw }: Settings) {
  const view: View = { x: 0, y: 0, scale: 1 }
  const fingers = new Map<number, { x: number; y: number }>()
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
    const { left, top } = box.value!.getBoundingClientRect()
    const scale = before.apart ? Math.min(most, Math.max(least, view.scale * now.apart / before.apart)) : view.scale
    const grown = scale / view.scale
    place(now.x - left - (before.x - left - view.x) * grown, now.y - top - (before.y - top - view.y) * grown, scale)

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

  let sizes: ResizeObserver | undefined
  onMounted(() => {
    const window = box.value!
    window.addEventListener('pointerdown', down)
    window.addEventListener('pointermove', move)
    window.addEventListener('pointerup', up)
    window.addEventListener('pointercancel', up)
    window.addEventListener('click', event => drags && event.stopPropagation(), { capture: true })
    const scale = Math.max(1, Math.min(most, mostAtStart, window.clientHeight / content.value!.offsetHeight))
    place(window.clientWidth * (1 - scale) / 2, 0, scale)
    sizes = new ResizeObserver(() => place(view.x, view.y))
    sizes.observe(window)
  })
  onBeforeUnmount(() => {
    cancelAnimationFrame(gliding)
    sizes?.disconnect()
  })
}
