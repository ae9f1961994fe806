import type { Ledger } from './journal'

/** Ledgers by name: whoever learns of something isn't on the page that sent it, so each is loaded when it is asked for. */
export type Ledgers = Record<string, () => Promise<Ledger>>

let ledgers: Ledgers = {}
export const keepLedgers = (all: Ledgers) => void (ledgers = all)
export const ledgerNamed = async (name: string): Promise<Ledger | undefined> => ledgers[name]?.()
