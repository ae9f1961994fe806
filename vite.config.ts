import vue from '@vitejs/plugin-vue'
import { fileURLToPath } from 'node:url'
import { defineConfig, type Plugin } from 'vite'
import { buildTarget } from './scripts/oldPhones/minimums.ts'
import { oldPhones } from './scripts/oldPhones/plugin.ts'
import { rememberedVue } from './scripts/rememberedVue.ts'

/** Vant inlines its icon font in its styles. As a separate file it only loads when an icon is rendered. */
function iconFontAsFile(): Plugin {
  return {
    name: 'icon-font-as-file',
    enforce: 'pre',
    apply: 'build',
    transform(code, id) {
      if (!/vant\/es\/icon\/index\.css/.test(id)) return
      // Also removes the font's fallback copy on a third-party host.
      const own = code.replace(/,\s*url\(["']?(?:https?:)?\/\/[^)]*\)\s*format\([^)]*\)/g, '')
      return own.replace(/url\(data:font\/woff2?;[^,]*base64,([^)]+)\)/g, (_, font: string) => {
        const file = this.emitFile({ type: 'asset', name: 'kit-icons.woff2', source: Buffer.from(font, 'base64') })
        return `url(__VITE_ASSET__${file}__)`
      })
    },
  }
}

/** Shared chunks by subject, with dependencies first, so that a goods list doesn't load the checkout. */
const subjects = {
  widgets: 'src/(common|components|kits/(lists|media|place|address))|vant/es/cell',
  catalogue: 'src/kits/catalogue',
  goods: 'src/kits/goods',
  forms: 'src/kits/forms',
  orders: 'src/(kits/(orders|payment)|shared/mall)',
  checkout: 'src/kits/checkout',
  topUp: 'src/kits/topUp',
}

/**
 * Modules that are bundled together with all their imports; a module that several groups import goes into the first. Otherwise start-up and
 * each new page would load dozens of small files, each of which costs time on a slow CPU.
 */
const fewFiles = [
  { name: 'client', test: /\/src\/(main\.ts|routes\/pages\/index\/guide\.vue)$/, priority: 3 },
  {
    name: 'home',
    test: /\/(pages\/index\/index|blocks\/\w+\/(FrontHeadA|ImageSlider|ButtonGroup|Notice|Rubik|TitleBar|Blank|SuspendButton|Goods(Group|List)))\.vue$/,
    priority: 2,
  },
  // Each subject's chunk loads with the first page that needs any part of it.
  ...Object.entries(subjects).map(([name, folders], index) => ({
    name, test: new RegExp(`/(${folders})/`), minShareCount: name === 'widgets' ? 8 : 2, priority: 1 - index / 10,
  })),
]
const bundling = { rolldownOptions: { output: { codeSplitting: { groups: fewFiles } } } }

/** When the client starts at the home page, preloads that page's files in parallel with the main bundle. */
function homeAtOnce(): Plugin {
  return {
    name: 'home-at-once',
    apply: 'build',
    transformIndexHtml: {
      order: 'post',
      handler(_, { bundle = {} }) {
        const files = Object.keys(bundle).filter(file => /\/(home|rolldown-runtime)-[^/]+\.(js|css)$/.test(file)).map(file => `/${file}`)
        const children = `if (/^(#\\/pages\\/index\\/.*)?$/.test(location.hash)) for (const href of ${JSON.stringify(files)})
          document.head.append(Object.assign(document.createElement('link'),
            { href, crossOrigin: '' }, /css$/.test(href) ? { rel: 'preload', as: 'style' } : { rel: 'modulepreload' }))`
        // At the top of the head: a script is blocked by the style sheets before it.
        return [{ tag: 'script', injectTo: 'head-prepend', children }]
      },
    },
  }
}

// `--mode phone` builds for the phone package, without the simulator and the developers' page.
export default defineConfig(({ mode, command }) => ({
  plugins: [
    command === 'build' && process.env.NODE_ENV === 'development' ? rememberedVue() : vue(),
    iconFontAsFile(), homeAtOnce(), oldPhones(),
  ],
  resolve: {
    alias: [
      { find: '@', replacement: fileURLToPath(new URL('./src', import.meta.url)) },
      // Vant's Picker imports PickerGroup, and with it Tabs, only for an injection key: 20 kB that no page here uses.
      { find: '../picker-group/PickerGroup.mjs', replacement: fileURLToPath(new URL('./src/components/pickerGroupKey.ts', import.meta.url)) },
    ],
  },
  define: { __PHONE__: JSON.stringify(mode === 'phone') },
  build: {
    target: buildTarget,
    outDir: mode === 'phone' ? 'dist/phone' : 'dist/browser',
    assetsInlineLimit: 2048,
    reportCompressedSize: false,
    ...bundling,
  },
}))
