import { removeStored, storage } from '@/phone/storage'
import { createEmitter } from '@/emitter'
import { clientEvents, type CallOptions, type RecoveryMode } from './client'
import { joined } from './joined'
import { settled } from './settled'

/** A session that the backend has rejected. */
export interface Rejection {
  mode: RecoveryMode
  /** What the refused request was sent for: see `nameSender`. */
  sender?: unknown
  /** Nobody was logged in. */
  guest?: boolean
}

export const sessionEvents = createEmitter<{
  /** A new session has been stored; the mode says where to navigate. */
  renewed: Rejection
}>()

/** Fetches a session id. Every installation has one, logged in or not. */
export function fetchSid(options: CallOptions = {}) {
  const call = joined<{ sid: string }>('get', 'getCo_Sid', {}, { ...options, recovers: false })
  void call.then(reply => {
    if (reply.code === 200) storage.set('uSid', reply.data.sid)
  })
  return call
}

let renewing: RecoveryMode | undefined
/** The last renewal, if the backend has refused it. */
let refused: Rejection | undefined

/** How long to wait, in ms, before another attempt to get a session. */
export const sidPause = 3000

/**
 * Fetches a new session, and retries if the response is lost: without a session every request is refused, and the user would be sent home
 * in place of the login. Resolves with false if the backend refuses, or if another caller has fetched one.
 */
async function renew(options?: CallOptions): Promise<boolean> {
  const { reply, how } = await settled(fetchSid(options))
  if (how !== 'failed') return reply?.code === 200
  await new Promise(resolve => setTimeout(resolve, sidPause))
  return !storage.get('uSid') && renew({ warning: false })
}

/**
 * Drops the session, fetches a new one and emits `renewed`. Calls made meanwhile join that renewal, and the most urgent mode wins: login,
 * then relaunch, then reload.
 */
export function toLogin(mode: RecoveryMode, sender?: unknown, guest?: boolean) {
  if (renewing) {
    renewing = ([2, 3, 1] as const).find(urgent => urgent === mode || urgent === renewing)
    return
  }
  renewing = mode
  refused = undefined
  const { no } = storage.get<{ no?: string }>('userInfo') ?? {}
  if (no) storage.set('lastUser', no) // What they left is removed if somebody else logs in next.
  removeStored('session')
  void renew().then(isNew => {
    const rejection = { mode: renewing ?? mode, guest: guest ?? !no, sender }
    renewing = undefined
    if (isNew) sessionEvents.emit('renewed', rejection)
    else refused = rejection
  })
}

/** Whether a rejection still concerns anybody. */
let counts: (rejection: Rejection) => boolean = () => true
export const renewOnlyIf = (next: typeof counts) => void (counts = next)

/**
 * Ignores late rejections of a session that has already been replaced. While there is none, requests are refused for the lack of it: the
 * renewal that was refused says where to go, if that still concerns anybody.
 */
clientEvents.on('sessionOver', ({ sid, ...rejection }) => {
  const now = storage.get<string>('uSid')
  const isReplaced = sid && now && sid !== now
  if (isReplaced || !counts(rejection)) return
  const { mode, sender, guest }: Rejection = !now && refused && counts(refused) ? refused : rejection
  toLogin(mode, sender, guest)
})
