/** A link as the operator sets it; codes arrive as numbers or as their digits. */
export interface PageLink {
  /** 0 page, 1 web page, 2 other app, 4 WeChat mini program, 6 action, 7 outside activity, 8 route with the address. */
  type?: number | string | null
  url?: string
  params?: Record<string, unknown> | unknown[] | null
  link_id?: string
  /** 1: the link costs points, the user is asked first. */
  point_switch?: number | string
  user_cps_link?: { addon?: string } & Record<string, unknown>
  uid?: number | string
  [field: string]: unknown
}
