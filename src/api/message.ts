import type { ReplyEnvelope } from './client'

/** A response's message, or ''. Services put a refusal's message in `msg`, `data.msg`, `data.errMsg` or `data` itself. */
export function messageOf({ code, msg, data }: Partial<ReplyEnvelope>): string {
  const failure = data as { msg?: unknown; errMsg?: unknown } | null | undefined
  const places = Number(code) === 200 ? [msg] : [msg, failure?.msg, failure?.errMsg, data]
  return places.find((text): text is string => typeof text === 'string' && text.trim() !== '') ?? ''
}
