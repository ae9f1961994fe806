import vue from '@vitejs/plugin-vue'
import { fileURLToPath } from 'node:url'
import { defineConfig, type Plugin } from 'vite'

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

// `--mode phone` builds for the phone package: no simulator, no page for developers.
export default defineConfig(({ mode }) => ({
  plugins: [vue(), iconFontAsFile()],
  resolve: { alias: { '@': fileURLToPath(new URL('./src', import.meta.url)) } },
  define: { __PHONE__: JSON.stringify(mode === 'phone') },
  build: {
    target: ['es2022', 'safari15', 'chrome94'],
    outDir: mode === 'phone' ? 'dist/phone' : 'dist/browser',
    assetsInlineLimit: 2048,
    reportCompressedSize: false,
  },
}))
