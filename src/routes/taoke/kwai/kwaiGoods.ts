import { decimal } from '@/common/utils'

/** Kuaishou counts in hundredths; here a price has no decimals that it doesn't need: 19.9, 20. */
export const yuanOf = (fen: Amount): number => decimal.divide(fen, 100)
