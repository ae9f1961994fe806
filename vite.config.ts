import vue from '@vitejs/plugin-vue'
import { fileURLToPath } from 'node:url'
import { defineConfig, type Plugin } from 'vite'
import { buildTarget } from './scripts/oldPhones/minimums.ts'
import { oldPhones } from './scripts/oldPhones/plugin.ts'
import { rememberedVue } from './scripts/rememberedVue.ts'

/** The kit embeds its icon font in the styles; as a file of its own it comes only when an icon is drawn. */
function iconFontAsFile(): Plugin {
  return {
    name: 'icon-font-as-file',
    enforce: 'pre',
    apply: 'build',
    transform(code, id) {
      if (!/vant\/es\/icon\/index\.css/.test(id)) return
      // Nor is there a need for its second copy, on a host of its maker's.
      const own = code.replace(/,\s*url\(["']?(?:https?:)?\/\/[^)]*\)\s*format\([^)]*\)/g, '')
      return own.replace(/url\(data:font\/woff2?;[^,]*base64,([^)]+)\)/g, (_, font: string) => {
        const file = this.emitFile({ type: 'asset', name: 'kit-icons.woff2', source: Buffer.from(font, 'base64') })
        return `url(__VITE_ASSET__${file}__)`
      })
    },
  }
}

/** The kit's index names all its controls: a page should bring along only those that it draws. */
function kitByControl(): Plugin {
  const fileOf = (control: string) => control.trim().replace(/\B[A-Z]/g, '-$&').toLowerCase()
  return {
    name: 'kit-by-control',
    apply: 'build',
    transform: code => code.replace(/import \{([^}]+)\} from ["']vant["']/g, (_, controls: string) =>
      controls.split(',').map(control => `import {${control}} from 'vant/es/${fileOf(control)}'`).join(';')),
  }
}

/** Its picker asks whether it stands in a group, and brings along the group with its tabs: 20 kB that no page here shows. */
function pickerAlone(): Plugin {
  return {
    name: 'picker-alone',
    apply: 'build',
    transform: (code, id) => (/vant\/es\/picker\/Picker\.mjs$/.test(id)
      ? code.replace(/import \{ PICKER_GROUP_KEY \} from .*;/, "const PICKER_GROUP_KEY = Symbol('picker-group');")
      : undefined),
  }
}

/** What pages share, by subject; those that others build on come first. A list of goods needs no checkout. */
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
 * What is loaded together, with all that it imports; what several import comes with the first. A start, or a page that
 * opens, would else load dozens of small files, and on a slow processor each of them costs.
 */
const fewFiles = [
  { name: 'client', test: /\/src\/(main\.ts|routes\/pages\/index\/guide\.vue)$/, priority: 3 },
  {
    name: 'home',
    test: /\/(pages\/index\/index|blocks\/\w+\/(FrontHeadA|ImageSlider|ButtonGroup|Notice|Rubik|TitleBar|Blank|SuspendButton|Goods(Group|List)))\.vue$/,
    priority: 2,
  },
  // Each subject comes with the first page that needs a part of it.
  ...Object.entries(subjects).map(([name, folders], index) => ({
    name, test: new RegExp(`/(${folders})/`), minShareCount: name === 'widgets' ? 8 : 2, priority: 1 - index / 10,
  })),
]
const bundling = { rolldownOptions: { output: { codeSplitting: { groups: fewFiles } } } }

/** Who starts at the home page needs its files next: they come beside the client's own, not after them. */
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
        // First of all: a script waits for the styles that stand before it.
        return [{ tag: 'script', injectTo: 'head-prepend', children }]
      },
    },
  }
}

// `--mode phone` builds for the phone package: no simulator, no page for developers.
export default defineConfig(({ mode, command }) => ({
  plugins: [
    command === 'build' && process.env.NODE_ENV === 'development' ? rememberedVue() : vue(),
    iconFontAsFile(), kitByControl(), pickerAlone(), homeAtOnce(), oldPhones(),
  ],
  resolve: { alias: { '@': fileURLToPath(new URL('./src', import.meta.url)) } },
  define: { __PHONE__: JSON.stringify(mode === 'phone') },
  build: {
    target: buildTarget,
    outDir: mode === 'phone' ? 'dist/phone' : 'dist/browser',
    assetsInlineLimit: 2048,
    reportCompressedSize: false,
    ...bundling,
  },
}))
