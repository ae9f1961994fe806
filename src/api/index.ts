import { get, post, upload } from './client'
import { toLogin } from './session'

export type { Call, CallEnd, CallOptions, ReplyEnvelope, UploadResult } from './client'
export type { EndpointKey } from './endpoints'
export { get, openCall, post, upload } from './client'
export { backendTime, secondsUntil } from './clock'
export { chain } from './chain'
export { insist, insistent } from './insist'
export { joined } from './joined'
export { settled, type Settled } from './settled'

/** All backend requests go through this client. */
export const requestClient = { get, post, upload, toLogin }
