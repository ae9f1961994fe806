import type { Component } from 'vue'
import { addHook, type Page } from './page'

export interface Wording {
  title?: string
  text?: string
  /** Stands below the text: a field to fill in, for example. */
  body?: Component
  cancel?: boolean
  confirmText?: string
  cancelText?: string
  /** Whether a yes can be taken. If not, it says why, and the question stays. */
  takes?: () => boolean
}

/** Nothing where neither button was tapped: the user went back, or the page closed. */
type Answer = boolean | undefined

export interface Question extends Wording {
  key: symbol
  answer: (given?: Answer) => void
}

/** Asks on a page, which shows one question after the other. The back key meets the question before the page. */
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
