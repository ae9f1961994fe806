import { joined, post, type CallEnd } from '@/api'
import type { UserAddress } from '@/common/userAddress'
import { lookInto } from '@/common/writeLock'
import { useSubmission } from '@/kits/forms/submission'
import { onPageLoad } from '@/stack/page'

type Saved = UserAddress[] | null
type Fields = Record<'name' | 'mobile' | 'address', Amount>

/**
 * Saves the address of a form. A new one whose reply was lost isn't saved twice: the book tells whether it has grown or, if its
 * earlier ids are unknown, whether it holds that address. An edit can safely be sent again.
 */
export function useAddressSaving({ edits }: { edits: boolean }) {
  let known: UserAddress['id'][] | undefined
  let sent: Fields
  if (!edits) {
    onPageLoad(() => void joined<Saved>('get', 'getAd_List', {}, { warning: false }).then(({ code, data }) => {
      if (code === 200) known = (data ?? []).map(({ id }) => id)
    }))
  }

  const isNew = (row: UserAddress) => (known
    ? !known.includes(row.id)
    : (['name', 'mobile', 'address'] as const).every(field => String(row[field]).trim() === String(sent[field]).trim()))

  const form = useSubmission({
    lookUp(): { ended: Promise<CallEnd> } | void {
      if (edits) return
      return lookInto({ endpoint: 'getAd_List', method: 'get', answer: (rows: Saved) => rows ?? [] }, rows => {
        if (rows.some(isNew)) form.finish()
      })
    },
  })
  const save = <Address extends Fields>(fields: Address) => form.send(() => {
    sent = { ...fields }
    return post(edits ? 'postAd_edit' : 'postAd_add', fields)
  })
  return Object.assign(form, { save })
}
