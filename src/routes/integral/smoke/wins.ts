import type { Question } from '@/common/writeLock'
import type { Ledger } from '@/kits/payment/ledgers'

/** A prize won in the lucky draw. */
export interface WinRecord {
  img_url: string
  name: string
  created_at: string
  /** 1 credited to the balance, 2 to the commission, 3 handed over by the operator. */
  type: number | string
}

const askWins = <Answer>(answer: (wins: WinRecord[]) => Answer): Question<Answer> => ({
  endpoint: 'postIn_drawRecordList', fields: { page: 1, pageSize: 10 }, answer: ({ list }: { list: WinRecord[] }) => answer(list),
})

export const lastWin = askWins(([win]) => ({ name: win!.name, url: win!.img_url }))

/** Every draw wins something, so each one leaves a win record. */
export const draws: Ledger = {
  newest: () => askWins(wins => wins.map(({ created_at, name }) => ({ number: `${created_at} ${name}` }))),
  page: '/integral/smoke/list',
  done: '上一次抽奖已完成',
}
