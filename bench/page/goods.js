// The hand-written baseline for a long goods list and its detail pages. Rendered rows stay in the document.
import { request, picture, text } from './parts.js'

const [list] = document.getElementsByClassName('list')
/**
 * The page is raised before each request, so the first one asks for page 1.
 */
let [page, loading] = [0, false]

async function more() {
  loading = true
  const { list: goods } = await request('/zq-shop/api/shop-goods/goods-list', {
    goods_type: 1, categoryId: '', type: 'desc', field: 'sort', page: ++page, pageSize: 20,
  }, 'POST')
  // Rows go to the list's two columns in turn: even positions to the first, odd ones to the
  // second.
  goods.forEach((row, index) => list.children[index % 2].insertAdjacentHTML('beforeend', `
    <article data-id="${row.id}">${picture(row.main_img)}<div><h3>${text(row.title)}</h3><b>¥${text(row.min_price)}</b>
      <p><small><s>原价:¥${text(row.min_line_price)}</s> 销量:${text(row.sale_num)}</small></p></div></article>`))
  loading = false
}
// Loads more once less than a screen remains below the visible part. With a height of 800 and 4000
// of content, that is from a scroll position of 2400 on. The flag keeps further scroll events from
// requesting another page meanwhile.
list.onscroll = () => loading || list.scrollTop + 2 * list.clientHeight < list.scrollHeight || more()
void more()

/**
 * Moves by percentages of the element's own width and resolves at the end. The forwards fill keeps
 * the last position, so a closed page doesn't jump back before it is removed.
 */
const slide = (element, from, to) => element.animate(
  { transform: [from, to].map(x => `translateX(${x}%)`) }, { duration: 300, easing: 'ease-out', fill: 'forwards' }).finished

list.onclick = async ({ target }) => {
  const opened = document.createElement('main')
  opened.className = 'page'
  document.body.append(opened)
  // Not awaited: the empty page slides in while the data is still loading.
  void slide(opened, 100, 0)
  const good_id = target.closest('article').dataset.id
  // Both requests run at once, and the page is filled when the slower one is done, though only the
  // detail is displayed.
  const [{ detail }] = await Promise.all([
    request('/zq-shop/api/shop-goods/shop-detail', { good_id }, 'POST'), request('/zq-shop/api/shop-goods/goods-sku', { good_id }),
  ])
  opened.innerHTML = `
    <div class="pictures">${detail.banner_img.map(url => picture(url)).join('')}</div>
    <section><h1>${text(detail.title)}</h1><p>${text(detail.secend_title)}</p><b class="price">¥${text(detail.min_price)}</b>
      <p><small>销量:${text(detail.sale_num)}件 库存:${text(detail.stock_num)}件</small></p></section>
    <section><p>发货 ${text(detail.ship_address)}</p><p>运费 ${text(detail.express_value)}</p></section>
    <section><h2>宝贝评价(${detail.evaluate.evaluate_num})</h2>${detail.evaluate.evaluate_list.map(review => `
      <section>${picture(review.avatar)}${text(review.nickname)}<p>${text(review.content)}</p></section>`).join('')}</section>
    <section><h2>商品详情</h2>${detail.detail}</section>
    <footer><button>加入购物车</button><button>立即购买</button></footer><button aria-label="返回">‹</button>`
  // Relies on the back button being the last element of the markup above. The page is removed
  // after it has slid out.
  opened.lastElementChild.onclick = () => slide(opened, 0, 100).then(() => opened.remove())
}
