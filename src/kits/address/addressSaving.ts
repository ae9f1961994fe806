import { joined, post, type CallEnd } from '@/api'
import type { UserAddress } from '@/common/userAddress'
import { lookInto } from '@/common/writeLock'
import { useSubmission } from '@/kits/forms/submission'
import { onPageLoad } from '@/stack/page'

type Saved = UserAddress[] | null

/** Saves the address of a form. A new one whose reply was lost isn't saved twice: the book tells whether it has grown. */
export function useAddressSaving({ edits }: { edits: boolean }) {
  let known: UserAddress['id'][] | undefined
  if (!edits) {
    onPageLoad(() => void joined<Saved>('get', 'getAd_List', {}, { warning: false }).then(({ code, data }) => {
      if (code === 200) known = (data ?? []).map(({ id }) => id)
    }))
  }

  const form = useSubmission({
    lookUp(): { ended: Promise<CallEnd> } | void {
      if (!known) return
      return lookInto({ endpoint: 'getAd_List', method: 'get', answer: (rows: Saved) => rows ?? [] }, rows => {
        if (rows.some(({ id }) => !known!.includes(id))) form.finish()
      })
    },
  })
  return Object.assign(form, { save: (fields: object) => form.send(() => post(edits ? 'postAd_edit' : 'postAd_add', fields)) })
}
