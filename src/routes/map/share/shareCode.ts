/** Reads which post a link shares, who shares it, and for which operator. Nothing where it is no such code. */
export function readShareCode(code: string): { id: string; uid: string; pmid: string } | undefined {
  try {
    const [id, uid, pmid] = atob(code.replace(/-/g, '+').replace(/_/g, '/').replace(/ /g, '+')).split('_')
    return id && uid && pmid ? { id, uid, pmid } : undefined
  } catch {
    return undefined
  }
}
