import { post, type CallOptions } from '@/api'

/** What somebody does and is looking for. */
export interface BusinessCard {
  resume?: string
  /** 1 more contacts, 2 a project. */
  goal_type?: Code
  project_content?: string
  image?: string
}

/** Somebody's card, the user's own by default. Who has none yet has an empty one. */
export const askCard = (options: CallOptions, uid?: string) =>
  post<BusinessCard | null>('postMa_BusinessDetail', uid === undefined ? undefined : { uid }, options)
