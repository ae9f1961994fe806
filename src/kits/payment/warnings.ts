// What the user is told about the journal's entries. See docs/payments.md.
import { ask, hideLoad, reasonOf, showLoad, showToast } from '@/common/feedback'
import { jumpTo } from '@/common/navigation'
import { parseTimeFun } from '@/common/utils'
import { isOccupied } from '@/stack/occupied'
import type { Page } from '@/stack/page'
import { topPage } from '@/stack/stack'
import { closeEntry, isInFlight, isRecent, isSameOrder, lookUp, notePaid, openEntries, type Entry, type Outcome, type Sent } from './journal'
import { ledgerNamed, type Ledger } from './ledgers'
import type { PayOrder } from './payment'

/** The toast for a request that didn't succeed. */
export function showFailure(sent: Sent<unknown>): void {
  if (sent.status !== 'refused') showToast(sent.status === 'unknown' ? '网络状态不好~暂时无法确认结果' : '网络状态不好~')
  else if (sent.reply) showToast(reasonOf(sent.reply))
}

/** Shows an entry's outcome, and closes the entry once the user has answered. True: they want to go on. */
async function warn(entry: Entry, { status }: Outcome, ledger: Ledger, wording: { page?: Page; cancelText: string }): Promise<boolean> {
  const { at, sum, order, createsOrder, about } = entry
  const done = ledger.done ?? '上一笔已支付'
  const facts = parseTimeFun(at) + (Number(sum) > 0 ? `，${order || createsOrder ? '金额 ¥' : '数额 '}${sum}` : '')
  const texts = status === 'unknown'
    ? { title: createsOrder ? '上一笔订单可能已提交' : done.replace('已', '可能已'), text: `${facts}。暂时无法确认上一笔的结果，继续可能会重复提交。` }
    : { title: status === 'unpaid' ? '上一笔订单已提交，尚未支付' : done, text: facts }
  const views = await ask(texts.text, { title: texts.title, confirmText: '去查看', ...wording })
  if (views === undefined) return false
  // The list can't show a request that the backend is still working on, so a look at it doesn't settle that one.
  if (!(views && status === 'unknown' && isRecent(entry))) closeEntry(entry)
  // The page that sent the payment may still be open below, and offer it again.
  if (status === 'done' && order) notePaid(entry.ledger, ledger, { order, sum, about })
  if (views) jumpTo(ledger.page)
  return !views
}

interface Check {
  /** The existing order that the user is about to pay. */
  order?: PayOrder
  /** Picks the entry that the caller continues by itself if it went through. By default, the payment of `order`. */
  resumes?: (entry: Entry) => boolean
  /** Nothing is about to be sent, so only confirmed entries are shown. */
  confirmedOnly?: boolean
}

/**
 * Runs before a request is sent: looks up the open entries of the same service and asks the user about them. Resolves with 'proceed',
 * with 'stop', or with the outcome of a resumed entry, which the caller must then show.
 */
export async function checkOpenEntries(
  page: Page, service: string, ledger: Ledger, { order, resumes = entry => isSameOrder(entry.order, order), confirmedOnly }: Check = {},
): Promise<'proceed' | 'stop' | Outcome> {
  reportInBackground(service, page)
  const entries = openEntries(service, order)
  if (!entries.length) return 'proceed'
  showLoad('加载中', false)
  const outcomes = await Promise.all(entries.map(entry => lookUp(entry, ledger)))
  hideLoad()

  for (const [index, entry] of entries.entries()) {
    const outcome = outcomes[index]!
    if (page.closed) return 'stop'
    if (confirmedOnly && (outcome.status === 'unknown' || outcome.status === 'notDone')) continue
    if (outcome.status === 'notDone' || outcome.status === 'unpaid' && isSameOrder(outcome.order, order)) closeEntry(entry)
    else if (outcome.status !== 'unknown' && resumes(entry)) {
      closeEntry(entry)
      return outcome
    } else if (!await warn(entry, outcome, ledger, { page, cancelText: '继续' })) return 'stop'
  }
  return 'proceed'
}

/** Entries that are being reported, or whose look-up failed too often to repeat it in this run. */
const skipped = new Set<string>()

/**
 * Looks up the entries of all other services, and reports those that went through as soon as that interrupts nothing: never on the
 * `payingPage`, where "上一笔已支付" would read as the result of its own payment.
 */
export function reportInBackground(exceptService?: string, payingPage?: Page): void {
  for (const entry of openEntries()) {
    if (entry.ledger === exceptService || skipped.has(entry.id) || isInFlight(entry)) continue
    skipped.add(entry.id)
    // Only loading the ledger can fail. The entry stays, and its own service asks about it.
    report(entry, payingPage).catch(() => {})
  }
}

async function report(entry: Entry, payingPage?: Page): Promise<void> {
  const ledger = await ledgerNamed(entry.ledger)
  if (!ledger) return closeEntry(entry)
  const outcome = await lookUp(entry, ledger)
  if (outcome.status === 'done' || outcome.status === 'unpaid') {
    while (isOccupied() || topPage() === payingPage) await new Promise(resolve => setTimeout(resolve, 500))
    if (openEntries().some(({ id }) => id === entry.id)) await warn(entry, outcome, ledger, { cancelText: '知道了' })
  } else if (!isRecent(entry)) return outcome.status === 'notDone' ? closeEntry(entry) : undefined
  skipped.delete(entry.id)
}
