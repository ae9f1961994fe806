import type { Component } from 'vue'
import { addHook, type Page } from './page'

export interface Wording {
  title?: string
  text?: string
  /** Rendered below the text, e.g. an input field. */
  body?: Component
  cancel?: boolean
  confirmText?: string
  cancelText?: string
  /** Validates on confirm. If it returns false the dialog stays open, and the function must show the reason itself. */
  takes?: () => boolean
}

/** Undefined if neither button was tapped: the user went back, or the page closed. */
type Answer = boolean | undefined

export interface Question extends Wording {
  key: symbol
  answer: (given?: Answer) => void
}

/** Queues a confirm dialog on a page, which shows one at a time. The back key goes to the dialog before the page. */
export function question(page: Page, wording: Wording): Promise<Answer> {
  return new Promise(resolve => {
    if (page.closed) return resolve(undefined)
    const unhook = [
      addHook(page, 'unload', () => open.answer()),
      addHook(page, 'back', () => {
        if (page.questions.value[0] !== open) return false
        if (wording.cancel !== false) open.answer()
        return true
      }),
    ]
    const open: Question = {
      ...wording,
      key: Symbol(),
      answer(given) {
        unhook.forEach(each => each())
        page.questions.value = page.questions.value.filter(other => other !== open)
        resolve(given)
      },
    }
    page.questions.value = [...page.questions.value, open]
  })
}
