import { loading } from './feedback'
import { topPage } from './stack'

/** Something to fill in, an outside page, an open panel or question, a button that works. */
const held = 'input:not([enterkeyhint=search]), textarea, iframe, [role$=dialog], [aria-busy=true]'

/** Whether the user is in the middle of something: nothing may come over it that they haven't asked for. */
export function isOccupied(): boolean {
  const page = topPage()
  if (!page?.shown || !page.element || loading.value?.mask) return true
  return Boolean(page.underWay?.some(runs => runs()))
    || [...page.element.querySelectorAll(held)].some(element => element.getClientRects().length > 0)
}

/** Resolves at the next moment when the user isn't. */
export async function whenUnoccupied(): Promise<void> {
  while (isOccupied()) await new Promise(resolve => setTimeout(resolve, 500))
}
