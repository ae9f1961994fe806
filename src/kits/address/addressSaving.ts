import { joined, post } from '@/api'
import type { UserAddress } from '@/common/userAddress'
import { lookInto } from '@/common/writeLock'
import { useSubmission } from '@/kits/forms/submission'
import { onPageLoad } from '@/stack/page'

type Saved = UserAddress[] | null
type Fields = Record<'name' | 'mobile' | 'address', Amount>

/**
 * Saves an address form. If the response for a new address is lost, it isn't saved twice: the address book is checked for a new id or, if
 * the earlier ids are unknown, for that address. An edit is safe to resend.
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
    lookUp: edits ? undefined : () => lookInto({ endpoint: 'getAd_List', method: 'get', answer: (rows: Saved) => (rows ?? []).some(isNew) }),
  })
  const save = <Address extends Fields>(fields: Address) => form.send(() => {
    sent = { ...fields }
    return post(edits ? 'postAd_edit' : 'postAd_add', fields)
  })
  return Object.assign(form, { save })
}
