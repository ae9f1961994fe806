import type { Ledger } from './journal'

/** Ledgers by name: whoever learns of something isn't on the page that sent it, so each is loaded when it is asked for. */
export type Ledgers = Record<string, () => Promise<Ledger>>

let load = async (): Promise<Ledgers> => ({})
export const keepLedgers = (table: () => Promise<Ledgers>) => void (load = table)
export const ledgerNamed = async (name: string): Promise<Ledger | undefined> => (await load())[name]?.()
