import { storage } from '@/phone/storage'
import { createEmitter } from '@/emitter'
import { clientEvents, type CallOptions, type RecoveryMode } from './client'
import { joined } from './joined'

export const sessionEvents = createEmitter<{
  /** A new session stands; the user is to go where the mode says. */
  renewed: RecoveryMode
}>()

/** Fetches a session id, logged in or not; every install has one. */
export function fetchSid(options: CallOptions = {}) {
  const call = joined<{ sid: string }>('get', 'getCo_Sid', {}, { ...options, recovers: false })
  void call.then(reply => {
    if (reply.code === 200) storage.set('uSid', reply.data.sid)
  })
  return call
}

let renewing: RecoveryMode | undefined

/**
 * Drops the session, fetches a new one and tells where the user is to go. Demands that arrive meanwhile join;
 * among them a login goes first, then the home page from the start.
 */
export function toLogin(mode: RecoveryMode) {
  if (renewing) {
    renewing = ([2, 3, 1] as const).find(urgent => urgent === mode || urgent === renewing)
    return
  }
  renewing = mode
  storage.remove('userInfo')
  storage.remove('uSid')
  storage.remove('tiktokInfo') // Their short-video account, which the next user must not work for.
  const call = fetchSid()
  void call.then(() => sessionEvents.emit('renewed', renewing ?? mode))
  void call.ended.then(() => (renewing = undefined))
}

/** A late answer to a session that has been replaced since says nothing about the new one. */
clientEvents.on('sessionOver', ({ mode, sid }) => {
  const now = storage.get<string>('uSid')
  if (!sid || !now || sid === now) toLogin(mode)
})
