import { post, type CallOptions } from '@/api'

/** 1: the rules of territories, 2: what their lords agree to. */
export const askText = (type: 1 | 2) => (options: CallOptions) => post<{ content: string }>('postMa_TerritoryRule', { type }, options)
