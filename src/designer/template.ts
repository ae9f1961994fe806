import { get, joined, type Call } from '@/api'
import { useLoaded } from '@/common/loaded'
import { storage } from '@/phone/storage'

/** One element of a page as the operator has laid it out. */
export interface TemplateElement {
  id: string | number
  /** Which block draws it. */
  key: string
  /** The block's settings as JSON text. */
  data: string
}

export interface PageGlobal {
  content_style?: {
    bg_color?: string
    /** With `key` 1 the pictures stand behind the blocks, one below the other. */
    bg_image?: { key?: number | string; bg_image_arr?: { bg_image?: { url?: string } }[] }
  }
}

/** What the backend sends for a page. */
export interface TemplateReply {
  global: { data: string }
  elements: TemplateElement[]
}

export interface PageTemplate {
  global: PageGlobal
  elements: TemplateElement[]
}

/** Nothing when the page's own settings can't be read: then there is no page to show. */
export function readTemplate({ global, elements }: TemplateReply): PageTemplate | undefined {
  try {
    return { global: JSON.parse(global.data) as PageGlobal, elements: elements ?? [] }
  } catch {
    return undefined
  }
}

/** The pages that have a template; custom pages and tabs of the category menu have one for each `template_id`. */
const pageTypes = { home: 16, mine: 17, custom: 8, tab: 18 } as const

interface TemplateOptions {
  id?: string | number
  /** Takes the place of an equal request under way, which may be one of an ended session. */
  fresh?: boolean
}

const fieldsOf = (page: keyof typeof pageTypes, id: string | number = '') => ({ page_type: pageTypes[page], is_audit: 0, template_id: id })

const sid = () => storage.get<string>('uSid')
let ahead: { call: Call<TemplateReply>; sid: string } | undefined

/** Asks for the home page while another one still stands before it. The answer is good for that session, and not for long. */
export function askForHomeAhead(): void {
  const session = sid()
  if (!session) return
  const asked = ahead = { call: get<TemplateReply>('getMpTemplate', fieldsOf('home'), { warning: false }), sid: session }
  const forget = () => {
    if (ahead === asked) ahead = undefined
  }
  void asked.call.ended.then(how => how === 'reply' || forget())
  setTimeout(forget, 10_000)
}

function takeAhead(): Call<TemplateReply> | undefined {
  const asked = ahead
  ahead = undefined
  return asked?.sid === sid() ? asked?.call : undefined
}

/** A page as its operator has laid it out; whoever asks for the same one at the same time shares the request. */
export function useTemplate(page: keyof typeof pageTypes, { id = '', fresh = false }: TemplateOptions = {}) {
  const fields = fieldsOf(page, id)
  return useLoaded<TemplateReply, PageTemplate>(quiet => (fresh
    ? (page === 'home' && takeAhead()) || get<TemplateReply>('getMpTemplate', fields, quiet)
    : joined<TemplateReply>('get', 'getMpTemplate', fields, quiet)), readTemplate)
}
