import { onDevelopmentMachine } from '../simulated'

export interface Question<Answer> {
  title: string
  text?: string
  /** Adds a text input with this placeholder. */
  placeholder?: string
  /** Ordered from the most to the least likely outcome. The last one must be the result of cancelling. */
  choices: [label: string, answer: Answer | ((text: string) => Answer)][]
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
export async function ask<Answer>(question: Question<Answer>): Promise<Answer> {
  const { choices } = question
  const [index, text] = onDevelopmentMachine()
    ? await (await import('./drawPanel')).drawPanel(question as Question<never>)
    : [choices.length - 1, '']
  const [, answer] = choices[index]!
  return typeof answer === 'function' ? (answer as (text: string) => Answer)(text) : answer
}
