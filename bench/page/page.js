// The hand-written baseline for the home page: this one template, without a framework.
import { request, picture, text } from './parts.js'

const corners = (top, bottom) => `border-radius: ${top ?? 0}px ${top ?? 0}px ${bottom ?? 0}px ${bottom ?? 0}px;`
const frame = style => `
  margin: ${style.margin_top ?? 0}px ${style.margin_left_and_right ?? 0}px ${style.margin_bottom ?? 0}px;
  background: ${style.bg_color ?? 'none'}; ${corners(style.border_radio_top, style.border_radio_bottom)}`

const blocks = {
  ImageSlider({ content: { content_arr: slides }, content_style: style }) {
    const [width, height] = slides[0].bg_image.image.size
    return `<div class="block" style="${frame(style)} height: ${(innerWidth - 2 * style.margin_left_and_right) * height / width}px">
      <div class="slides">${slides.slice(0, 2).map(slide => picture(slide.bg_image.image.url)).join('')}</div></div>`
  },
  ButtonGroup: ({ content, element_style: { line_size }, content_style: style }) => `
    <div class="block buttons" style="${frame(style)} grid-template-columns: repeat(${line_size}, 1fr); color: ${style.text_color}">
      ${content.content_arr.map(button => `<div>${picture(button.image.url,
        `width: ${style.button_size}px; height: ${style.button_size}px`)}${text(button.text)}</div>`).join('')}</div>`,
  Notice({ content_style: style, element_style: icon }, id) {
    request('/platform/design/notice-data', { id }).then(({ list }) => {
      document.getElementById(id).textContent = list.map(row => row.text).join('　　')
    })
    return `<div class="block notice" style="${frame(style)} color: ${style.text_color}">
      ${picture(icon.style.image.url)}<span id="${id}">&nbsp;</span></div>`
  },
  // Layout 4 has one picture at the left and two at the right; the other layouts are a single row.
  Rubik: ({ element_style, content_style: style }) => `
    <div class="block ${Number(element_style.layout.key) === 4 ? 'cube' : 'row'}" style="${frame(style)} gap: ${style.padding}px">${element_style.layout.image_arr.map(({ image }) =>
      `<div>${picture(image.url, `aspect-ratio: ${image.size.join('/')}; ${corners(style.image_border_radio_top,
        style.image_border_radio_bottom)}`)}</div>`).join('')}</div>`,
  TitleBar: ({ content_style: style }) => `
    <div class="block title" style="${frame(style)} padding: 4px 0">
      <h2 style="font-size: ${style.title.font_size}px">${text(style.title.show_text)}</h2>${text(style.more.text)}</div>`,
  SuspendButton: ({ element_style: { image, width, position } }) => picture(image.url,
    `position: fixed; z-index: 3; right: ${position.left_right}px; bottom: calc(12% + ${position.top_bottom}px); width: ${width}px; height: ${width}px`),
  GoodsList: (settings, id) => blocks.GoodsGroup(settings, id, 10),
  GoodsGroup({ content_style: style }, id, pageSize = 20) {
    request('/platform/design/goods-group-data', { id, page: 1, pageSize }).then(({ list }) => {
      document.getElementById(id).innerHTML = list.map(row => `
        <div>${picture(row.main_img)}<p>${text(row.title)}</p><b>¥${text(row.min_price)}</b></div>`).join('')
    })
    return `<div class="block goods" id="${id}" style="${frame(style)} gap: ${style.padding}px; min-height: 200px"></div>`
  },
}

const template = () => request('/platform/design/mp-template', { page_type: 16, is_audit: 0, template_id: '' })
const settingsOf = element => JSON.parse(element.data)

request('/platform/platform/default-config', {})
request('/platform/design/mp-nav', { device_type: 4 }).then(({ global }) => {
  const { content, content_style: style } = JSON.parse(global.data)
  document.body.insertAdjacentHTML('beforeend', `<nav style="background: ${style.bg_color}">${content.content_arr.map((tab, index) =>
    `<div>${picture((index ? tab.btn_type.default_image : tab.btn_type.active_image).url)}${text(tab.btn_text)}</div>`).join('')}</nav>`)
})
const first = template()
request('/zq-express/api/order/check-order')
request('/platform/platform/login-restrict', undefined, 'POST')

const head = settingsOf((await first).elements.find(({ key }) => key === 'FrontHeadA'))
const { search } = head.element_style
document.body.insertAdjacentHTML('beforeend', `<header style="background: ${head.content_style.bg_color}">
  <span style="background: ${search.bg_color}; border-radius: ${search.border_radius}px; color: ${search.text_color}">${text(search.tip_text)}</span>
</header>`)

// Requests the template a second time, as the client does, without waiting for it.
void template()
const { global, elements } = await first
const { bg_color, bg_image } = JSON.parse(global.data).content_style
document.body.style.background = bg_color
document.body.insertAdjacentHTML('beforeend', `<main>
  ${bg_image.bg_image_arr.map(each => `<img class="ground" src="${text(each.bg_image.url)}" alt="">`).join('')}
  ${elements.map(element => blocks[element.key]?.(settingsOf(element), element.id) ?? '').join('')}</main>`)
