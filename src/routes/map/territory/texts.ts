import { post, type CallOptions } from '@/api'

/** 1: the territory rules, 2: the lord's agreement. */
export const askText = (type: 1 | 2) => (options: CallOptions) => post<{ content: string } | null>('postMa_TerritoryRule', { type }, options)
