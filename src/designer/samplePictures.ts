import { appConfig } from '@/config'
import { picturePath, picturesRoot } from '@/config/imageHost'

/** Sample pictures that the stand-in backend generates from their names. The image host doesn't have them. */
const drawn = (what: string, ...details: (string | number | null)[]) =>
  appConfig.host + picturesRoot + picturePath('20260318', `${what}:${JSON.stringify(details)}`)

/** A banner with a title, as a settings picture of that size. `kind` selects the goods to show, e.g. "sneakers". */
export const banner = (title: string, tone: string, kind: string | null = null, width = 750, height = 320) => ({
  url: drawn('banner', title, null, tone, kind, width, height), size: [width, height],
})

/** A light tile for the picture mosaic. */
export const tile = (title: string, subtitle: string, tone: string, kind: string | null = null, width = 340, height = 340) => ({
  url: drawn('tile', title, subtitle, tone, kind, width, height), size: [width, height],
})

export const goodsPicture = (kind: string, variant = 0) => ({ url: drawn('goods', kind, variant), size: [800, 800] })

export const iconPicture = (name: string, tone = '') => ({ url: drawn('icon', name, tone) })
