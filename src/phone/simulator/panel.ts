import { onDevelopmentMachine } from '../simulated'
import './panel.css'

interface Question<Answer> {
  title: string
  text?: string
  /** Adds a text input with this placeholder. */
  placeholder?: string
  /** Ordered from the most to the least likely outcome. The last one must be the result of cancelling. */
  choices: [label: string, answer: Answer | ((text: string) => Answer)][]
}

function element<K extends keyof HTMLElementTagNameMap>(tag: K, properties: object = {}): HTMLElementTagNameMap[K] {
  return Object.assign(document.createElement(tag), properties)
}

/** Simulates another app in front: the client is in the background until `stay` resolves. */
export async function elsewhere<Result>(stay: () => Promise<Result>): Promise<Result> {
  const tell = (hidden: boolean) => {
    Object.defineProperty(document, 'hidden', { configurable: true, value: hidden })
    document.dispatchEvent(new Event('visibilitychange'))
  }
  tell(true)
  const result = await stay()
  tell(false)
  return result
}

/** Shows a panel in which the developer chooses the phone's result. */
export function ask<Answer>({ title, text, placeholder, choices }: Question<Answer>): Promise<Answer> {
  return new Promise(resolve => {
    if (!onDevelopmentMachine()) {
      const [, answer] = choices.at(-1)!
      return resolve(typeof answer === 'function' ? (answer as (text: string) => Answer)('') : answer)
    }
    const panel = element('div', { className: 'phone-panel' })
    panel.setAttribute('role', 'dialog')
    panel.setAttribute('aria-label', title)
    const form = element('form', { autocomplete: 'off' })
    const input = element('input', { placeholder, ariaLabel: placeholder })
    const buttons = element('footer')
    for (const [label, answer] of choices) {
      const button = element('button', { type: 'submit', textContent: label })
      button.addEventListener('click', event => {
        event.preventDefault()
        panel.remove()
        resolve(typeof answer === 'function' ? (answer as (text: string) => Answer)(input.value) : answer)
      })
      buttons.append(button)
    }
    form.append(element('small', { textContent: '模拟手机' }), element('h2', { textContent: title }))
    if (text) form.append(element('p', { textContent: text }))
    if (placeholder !== undefined) form.append(input)
    form.append(buttons)
    panel.append(form)
    ;(document.getElementById('app') ?? document.body).append(panel)
    ;(placeholder === undefined ? buttons.querySelector('button') : input)?.focus({ preventScroll: true })
  })
}
