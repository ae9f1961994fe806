import type { NamedPicture } from './catalogue'

export interface WrittenPicture extends NamedPicture {
  width: number
  height: number
  bytes: number
}

/** Headings by the folder of a picture's table. A folder that isn't listed is its own heading. */
const headings: Record<string, string> = {
  common: 'Shared by many pages', creation: 'Creators', ecard: 'Prepaid cards', express: 'Couriers', hetero: 'Regional agents',
  integral: 'Lucky draw', map: 'Red-envelope map', movie: 'Cinema', privilege: 'Privilege cards', property: 'Property management',
  recharge: 'Recharge', sansan: 'Group-buy zone', sellingtel: 'Phone cards', taoke: 'Affiliate shopping', task: 'Tasks and providers',
  shopkeeper: 'Opening a shop',
}

function headingOf({ table }: NamedPicture): string {
  const [folder = ''] = table.replace(/^(routes|shared)\//, '').split('/')
  return headings[folder] ?? folder
}

const card = (preview: string, name: string, size: string, path: string) => `
  <li><a href=".${path}">${preview}</a><h3>${name}</h3><p>${size}</p><code>${path}</code></li>`

const pictureCard = ({ name, path, width, height, bytes }: WrittenPicture) =>
  card(`<img src=".${path}" alt="${name}" loading="lazy">`, name, `${width} × ${height} px · ${Math.ceil(bytes / 1000)} kB`, path)

const style = `
  body { max-width: 1200px; margin: 0 auto; padding: 24px 16px 64px; background: #f6f5f3; color: #231f1c; font: 15px/1.5 system-ui, sans-serif }
  body > p { max-width: 720px }
  nav a { display: inline-block; margin: 0 6px 8px 0; padding: 4px 12px; border-radius: 16px; background: #fff; color: inherit; text-decoration: none }
  h2 { margin: 36px 0 12px }
  ul { display: grid; grid-template-columns: repeat(auto-fill, minmax(210px, 1fr)); gap: 12px; margin: 0; padding: 0; list-style: none }
  li { padding: 10px; border-radius: 12px; background: #fff }
  li a { display: flex; align-items: center; justify-content: center; height: 150px; border-radius: 6px;
    background: repeating-conic-gradient(#dedad6 0 25%, #eeebe8 0 50%) 0 0 / 16px 16px }
  img, video { max-width: 100%; max-height: 100% }
  h3 { margin: 8px 0 0; font-size: 15px }
  li p { margin: 0 0 4px; color: #6d6661; font-size: 13px }
  li code { display: block; color: #6d6661; font-size: 11px; word-break: break-all; user-select: all }`

/** A static page with relative links: it works from the disk as well as on the image host. */
export function overviewPage(pictures: WrittenPicture[], video: string): string {
  const groups = [...new Set(pictures.map(headingOf))]
  const section = (heading: string, index: number) =>
    `<h2 id="group-${index}">${heading}</h2><ul>${pictures.filter(each => headingOf(each) === heading).map(pictureCard).join('')}</ul>`
  return `<!doctype html>
<html lang="en">
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1">
<meta name="robots" content="noindex">
<title>The client's pictures</title>
<style>${style}</style>
<h1>The client's ${pictures.length} pictures</h1>
<p>Upload the contents of this folder to the root of the image host. The client requests each file under the path shown.</p>
<p>To use a picture of your own, save it as a PNG under the same path. Keep the proportions; more pixels are fine.
Chequered areas are transparent. Many pages write their own text over a background picture, so keep its empty areas empty.</p>
<nav>${groups.map((heading, index) => `<a href="#group-${index}">${heading}</a>`).join('')}</nav>
${groups.map(section).join('\n')}
<h2>Guide video</h2>
<p>A placeholder. Replace it with a video that shows how to copy the link of a short-video account, or set <code>guideVideo</code>.</p>
<ul>${card(`<video src=".${video}" preload="metadata"></video>`, 'guide', '640 × 360 px', video)}</ul>
</html>
`
}
