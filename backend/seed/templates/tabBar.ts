import { iconPicture } from '../../pictures'
import { custom, customPages, page, type Template } from './parts'

const tab = (btn_text: string, name: string, link: Record<string, unknown>) => ({
  btn_text, link, extrude: 1,
  btn_type: {
    key: 2, default_image: { url: iconPicture(`tab-${name}`) }, active_image: { url: iconPicture(`tab-${name}-active`, 'orange') },
  },
})

export const tabBar = (): Template => ({
  global: {
    content: {
      content_arr: [
        tab('首页', 'home', page('/pages/index/index')),
        tab('福利', 'discover', custom(customPages.welfare)),
        tab('购物车', 'cart', page('/pages/cart/cart')),
        tab('我的', 'mine', page('/pages/mine/mine')),
      ],
    },
    content_style: {
      bg_color: '#ffffff', line_color: '#f1eeec', text: { text_default_color: '#6d6661', text_checked_color: '#f2590d' },
    },
  },
  elements: [],
})
