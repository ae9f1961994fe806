/** A creator's account at the outside platform, and how far its binding has got. */
export interface CreatorBinding {
  id: number | string
  delivery_person_id: string
  /** -1 none yet, 0 waits for the invitation, 2 for its acceptance, 1 is bound, 3 has failed. */
  binding_status: number | string
  remark?: string
  binding_time?: string
  logo?: string
  title?: string
  qr_image?: string
}
