import type { Question } from './panel'
import './panel.css'

function element<K extends keyof HTMLElementTagNameMap>(tag: K, properties: object = {}): HTMLElementTagNameMap[K] {
  return Object.assign(document.createElement(tag), properties)
}

/** Draws the panel. Resolves with the number of the tapped button and the entered text. */
export function drawPanel({ title, text, placeholder, choices }: Question<never>): Promise<[choice: number, text: string]> {
  return new Promise(resolve => {
    const panel = element('div', { className: 'phone-panel' })
    panel.setAttribute('role', 'dialog')
    panel.setAttribute('aria-label', title)
    const form = element('form', { autocomplete: 'off' })
    const input = element('input', { placeholder, ariaLabel: placeholder })
    const buttons = element('footer')
    for (const [index, [label]] of choices.entries()) {
      const button = element('button', { type: 'submit', textContent: label })
      button.addEventListener('click', event => {
        event.preventDefault()
        panel.remove()
        resolve([index, input.value])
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
