import { removeStored, storage } from '@/phone/storage'
import { createEmitter } from '@/emitter'
import { clientEvents, dropRequests, type CallOptions, type RecoveryMode } from './client'
import { joined } from './joined'

export const sessionEvents = createEmitter<{
  /** A new session has been stored; the mode says where to navigate. */
  renewed: RecoveryMode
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

/**
 * Drops the session, fetches a new one and emits `renewed`. Calls made meanwhile join that renewal, and the most urgent mode wins: login,
 * then relaunch, then reload.
 */
export function toLogin(mode: RecoveryMode) {
  if (renewing) {
    renewing = ([2, 3, 1] as const).find(urgent => urgent === mode || urgent === renewing)
    return
  }
  renewing = mode
  const { no } = storage.get<{ no?: string }>('userInfo') ?? {}
  // A guest's requests go on: the login page, which is open by then, may be among those who wait for them.
  if (no) {
    storage.set('lastUser', no) // What they left is removed if somebody else logs in next.
    dropRequests()
  }
  removeStored('session')
  const call = fetchSid()
  void call.then(() => sessionEvents.emit('renewed', renewing ?? mode))
  void call.ended.then(() => (renewing = undefined))
}

/** Ignores late rejections of a session that has already been replaced. */
clientEvents.on('sessionOver', ({ mode, sid }) => {
  const now = storage.get<string>('uSid')
  if (!sid || !now || sid === now) toLogin(mode)
})
