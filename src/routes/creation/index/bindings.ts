/** A creator's account on the external platform, with its binding status. */
export interface CreatorBinding {
  id: number | string
  delivery_person_id: string
  /** -1 none yet, 0 waiting for the invitation, 2 waiting for its acceptance, 1 bound, 3 failed. */
  binding_status: number | string
  remark?: string
  binding_time?: string
  logo?: string
  title?: string
  qr_image?: string
}
