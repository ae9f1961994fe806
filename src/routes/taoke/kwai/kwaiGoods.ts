import { decimal } from '@/common/utils'

/** Converts Kuaishou's prices from fen to yuan, without trailing zeros: 19.9, 20. */
export const yuanOf = (fen: Amount): number => decimal.divide(fen, 100)
