import { post, type CallOptions } from '@/api'

/** A person's introduction and goal. */
export interface BusinessCard {
  resume?: string
  /** 1 more contacts, 2 a project. */
  goal_type?: Code
  project_content?: string
  image?: string
}

/** Requests a person's card, by default the user's own. The response is empty if they have none yet. */
export const askCard = (options: CallOptions, uid?: string) =>
  post<BusinessCard | null>('postMa_BusinessDetail', uid === undefined ? undefined : { uid }, options)
