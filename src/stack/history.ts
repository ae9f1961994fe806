import { fromFragment, toFragment } from './address'
import { entryRoute } from './pages'
import { backKey, push, relaunch, stack, watchStack } from './stack'

/**
 * In a browser each page on the stack has a history entry, so that the back button works. The stack is the source of truth: the history
 * follows it, and unknown entries (typed URLs, entries from before a reload) are opened like links.
 */
interface Entry {
  run: string
  depth: number
  /** Its page was opened by a link from outside. No link can write an entry. */
  outside?: boolean
}

const run = Math.random().toString(36).slice(2)
let depth = 0
/** Set while the history is catching up with a change of the stack. */
let following: (() => void) | undefined

const entry = (): Entry => ({ run, depth, outside: stack.value.at(-1)?.outside })
const mark = (how: 'pushState' | 'replaceState', path: string) => history[how](entry(), '', toFragment(path))

async function moveBy(steps: number) {
  await new Promise<void>(resolve => {
    following = resolve
    history.go(steps)
    setTimeout(resolve, 500)
  })
  following = undefined
}

async function follow() {
  const path = stack.value.at(-1)?.path
  if (!path) return
  const target = stack.value.length - 1
  if (target > depth) {
    depth = target
    mark('pushState', path)
  } else {
    const steps = target - depth
    depth = target
    if (steps) await moveBy(steps)
    mark('replaceState', stack.value.at(-1)!.path)
  }
}

/** History updates are queued, because going back in the history is asynchronous. */
let turn = Promise.resolve()
const followInTurn = () => void (turn = turn.then(follow))

async function onPopState(event: PopStateEvent) {
  if (following) return following()
  const to = event.state as Entry | null
  if (to?.run === run && to.depth < depth) {
    const left = depth - to.depth
    depth = to.depth
    for (let step = 0; step < left; step++) if (!await backKey()) break
    // A page may have refused to close, or gone back further: sync the history with the stack.
    if (stack.value.length - 1 !== depth) followInTurn()
  } else if (to?.run === run || !to) {
    const path = fromFragment(location.hash)
    const outside = !to || to.outside
    if (!to) history.replaceState({ run, depth: depth + 1, outside } satisfies Entry, '')
    depth = stack.value.length
    if (!await push(path, outside)) followInTurn()
  } else {
    depth = 0
    await relaunch(fromFragment(location.hash) || `/${entryRoute}`, to.outside)
  }
}

/** Opens the page in the URL fragment, or else the entry page. */
export async function startHistory() {
  watchStack(followInTurn)
  addEventListener('popstate', event => void onPopState(event))
  // After a reload, the entry is still there.
  const before = history.state as Entry | null
  const opened = location.hash.length > 2 && await relaunch(fromFragment(location.hash), !before?.run || before.outside)
  if (!opened) await relaunch(`/${entryRoute}`)
}
