/** Decodes the post id, sharer and operator from a share link's code. Undefined if the code is invalid. */
export function readShareCode(code: string): { id: string; uid: string; pmid: string } | undefined {
  try {
    const [id, uid, pmid] = atob(code.replace(/-/g, '+').replace(/_/g, '/').replace(/ /g, '+')).split('_')
    return id && uid && pmid ? { id, uid, pmid } : undefined
  } catch {
    return undefined
  }
}
