import { definePages } from '@/stack/pages'

/** The operator's web pages for members open at this route, which reuses the web view page. */
const [webPage] = Object.values(import.meta.glob('../pages/webview/webview.vue'))

export default definePages(webPage ? { './index/index.vue': webPage } : {}, 'index/index')
