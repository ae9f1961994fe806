import { get, joined } from '@/api'
import { askAhead, takeAhead } from '@/api/ahead'
import { useLoaded } from '@/common/loaded'
import { platformDefaultConfig } from '@/common/settings'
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

export const tabBarFields = { device_type: 4 }
const fieldsOf = (page: keyof typeof pageTypes, id: string | number = '') => ({ page_type: pageTypes[page], is_audit: 0, template_id: id })

/** Asks for the home page while another one still stands before it, and has the pictures of its first blocks fetched. */
export function askForHomeAhead(): void {
  if (!storage.get('uSid')) return
  void askAhead('getMpTabBar', tabBarFields)
  void askAhead<TemplateReply>('getMpTemplate', fieldsOf('home')).then(({ code, data }) => {
    if (code === 200 && Number(platformDefaultConfig()?.platform_use_q) !== 1) fetchPictures(data)
  })
}

/** They come while the blocks that show them are still being built. */
function fetchPictures({ global, elements }: TemplateReply) {
  const settings = [global, ...elements.slice(0, 8)].map(({ data }) => data).join()
  for (const [url] of settings.matchAll(/"http[^"]+\.(png|jpe?g|gif|webp)"/g)) new Image().src = JSON.parse(url) as string
}

/** A page as its operator has laid it out; whoever asks for the same one at the same time shares the request. */
export function useTemplate(page: keyof typeof pageTypes, { id = '', fresh = false }: TemplateOptions = {}) {
  const fields = fieldsOf(page, id)
  return useLoaded<TemplateReply, PageTemplate>(quiet => (fresh
    ? takeAhead<TemplateReply>('getMpTemplate', fields) ?? get<TemplateReply>('getMpTemplate', fields, quiet)
    : joined<TemplateReply>('get', 'getMpTemplate', fields, quiet)), readTemplate)
}
