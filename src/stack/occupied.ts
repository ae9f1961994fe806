import { loading } from './feedback'
import { topPage } from './stack'

/** Elements that show that the user is busy: form fields, an embedded web page, an open sheet or dialog, a busy button. */
const held = 'input:not([enterkeyhint=search]), textarea, iframe, [role$=dialog], [aria-busy=true]'

/** Whether the user is in the middle of something and must not be interrupted by an unsolicited pop-up. */
function isOccupied(): boolean {
  const page = topPage()
  if (!page?.shown || !page.element || loading.value?.mask) return true
  return Boolean(page.underWay?.some(runs => runs()))
    || [...page.element.querySelectorAll(held)].some(element => element.getClientRects().length > 0)
}

/** Resolves as soon as `isOccupied` is false. */
export async function whenUnoccupied(): Promise<void> {
  while (isOccupied()) await new Promise(resolve => setTimeout(resolve, 500))
}
