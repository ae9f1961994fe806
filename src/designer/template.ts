import { ref, shallowRef } from 'vue'
import { get, joined } from '@/api'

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

interface LoadOptions {
  /** Toasts what the backend refuses with. */
  warning?: boolean
  /** Takes the place of an equal request under way, which may be one of an ended session. */
  fresh?: boolean
}

/**
 * Asks for a page's template, sharing the request with whoever asks for the same one at the same time.
 * Without a usable template it never resolves, and the page stays as it is; `ended` tells that in any case.
 */
export function loadTemplate(
  page: keyof typeof pageTypes, template_id: string | number = '', { warning = false, fresh = false }: LoadOptions = {},
) {
  const fields = { page_type: pageTypes[page], is_audit: 0, template_id }
  const call = fresh
    ? get<TemplateReply>('getMpTemplate', fields, { warning })
    : joined<TemplateReply>('get', 'getMpTemplate', fields, { warning })
  const template = new Promise<PageTemplate>(resolve => void call.then(({ code, data }) => {
    const read = code === 200 && readTemplate(data)
    if (read) resolve(read)
  }))
  return Object.assign(template, { ended: call.ended })
}

/** A page's template once it has come. `failed`: the network has given none, and the user can ask again. */
export function useTemplate(page: keyof typeof pageTypes, options?: LoadOptions) {
  const template = shallowRef<PageTemplate>()
  const failed = ref(false)
  let asked: string | number = ''

  function load(template_id = asked) {
    asked = template_id
    failed.value = false
    const loading = loadTemplate(page, template_id, options)
    void loading.then(loaded => (template.value = loaded))
    void loading.ended.then(how => (failed.value = how === 'failed' && !template.value))
    return loading
  }
  return { template, failed, load }
}
