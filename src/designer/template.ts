import { get, joined } from '@/api'
import { askAhead, takeAhead } from '@/api/ahead'
import { useLoaded } from '@/common/loaded'
import { platformDefaultConfig } from '@/common/settings'
import { storage } from '@/phone/storage'
import { listOf, parseSettings } from './settings'

/** One element of a page laid out by the operator. */
export interface TemplateElement {
  id: string | number
  /** Selects the block that renders it. */
  key: string
  /** The block's settings as JSON text. */
  data: string
}

export interface PageGlobal {
  content_style?: {
    bg_color?: string
    /** With `key` 1 the pictures are stacked behind the blocks. */
    bg_image?: { key?: number | string; bg_image_arr?: { bg_image?: { url?: string } }[] }
  }
}

/** The backend's response for a page's template. */
export interface TemplateReply {
  global: { data: string }
  elements: TemplateElement[]
}

export interface PageTemplate {
  global: PageGlobal
  elements: TemplateElement[]
}

/** Undefined if the page's global settings can't be parsed: then there is no page to show. */
export function readTemplate({ global, elements }: TemplateReply): PageTemplate | undefined {
  try {
    return { global: (parseSettings(global.data) ?? {}) as PageGlobal, elements: listOf(elements) }
  } catch {
    return undefined
  }
}

/** The pages that have a template; custom pages and tabs of the category menu have one for each `template_id`. */
const pageTypes = { home: 16, mine: 17, custom: 8, tab: 18 } as const

interface TemplateOptions {
  id?: string | number
  /** Replaces an identical request in flight, which may belong to an expired session. */
  fresh?: boolean
}

export const tabBarFields = { device_type: 4 }
const fieldsOf = (page: keyof typeof pageTypes, id: string | number = '') => ({ page_type: pageTypes[page], is_audit: 0, template_id: id })

/** Prefetches the home page's template and the pictures of its first blocks while another page is still shown. */
export function askForHomeAhead(): void {
  if (!storage.get('uSid')) return
  void askAhead('getMpTabBar', tabBarFields)
  void askAhead<TemplateReply>('getMpTemplate', fieldsOf('home')).then(({ code, data }) => {
    if (code === 200 && Number(platformDefaultConfig()?.platform_use_q) !== 1) fetchPictures(data)
  })
}

/** Preloads the pictures, so that they download while their blocks are still being created. */
function fetchPictures({ global, elements }: TemplateReply) {
  const settings = [global, ...elements.slice(0, 8)].map(({ data }) => data).join()
  for (const [url] of settings.matchAll(/"http[^"]+\.(png|jpe?g|gif|webp)"/g)) new Image().src = JSON.parse(url) as string
}

/** Loads a page's template. Concurrent callers for the same page share one request. */
export function useTemplate(page: keyof typeof pageTypes, { id = '', fresh = false }: TemplateOptions = {}) {
  const fields = fieldsOf(page, id)
  return useLoaded<TemplateReply, PageTemplate>(quiet => (fresh
    ? takeAhead<TemplateReply>('getMpTemplate', fields) ?? get<TemplateReply>('getMpTemplate', fields, quiet)
    : joined<TemplateReply>('get', 'getMpTemplate', fields, quiet)), readTemplate)
}
