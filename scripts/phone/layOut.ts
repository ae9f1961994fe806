import type { CapacitorConfig } from '@capacitor/cli'
import { cpSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { minimums } from '../oldPhones/minimums'
import { root, runTool } from '../setup.mjs'
import { finishAndroid } from './android'
import { edit, xml } from './edit'
import { errorPage } from './errorPage'
import { finishIos } from './ios'
import { findNode } from './node'
import type { OperatorSettings } from './settings'
import { layOutIosWebPage } from './webPage'

const capacitorConfig = ({ packageId, name, weChat }: OperatorSettings): CapacitorConfig => ({
  appId: packageId,
  appName: name,
  webDir: 'www',
  backgroundColor: '#ffffff',
  server: { errorPath: 'error.html' },
  android: { minWebViewVersion: minimums.chromium },
  ios: { contentInset: 'never', preferredContentMode: 'mobile' },
  plugins: {
    // The backend doesn't support CORS, so requests go through the native HTTP client.
    CapacitorHttp: { enabled: true },
    SplashScreen: { launchAutoHide: false },
    StatusBar: { overlaysWebView: true, style: 'LIGHT' },
    // `MainActivity` lays the client out between the bars.
    SystemBars: { insetsHandling: 'disable', style: 'LIGHT' },
    CapacitorWechat: weChat,
  },
})

/** One build serves every operator: it reads these settings from a file beside it. */
const clientSettings = (settings: OperatorSettings) => ({
  API_HOST: settings.apiHost,
  IMAGE_HOST: settings.imageHost,
  TENANT_ID: settings.tenantId,
  APP_NAME: settings.name,
  DEVICE_ID: settings.deviceId,
  MAP_TILES: settings.mapTiles,
  MAP_CREDIT: settings.mapCredit,
  CARD_PAGES: settings.cardPages,
  GUIDE_VIDEO: settings.guideVideo,
  ELEME_PROGRAM: settings.elemeProgram,
  TAOBAO_PLUGIN: settings.taobaoPlugin,
})

/** Generates the Android and iOS projects in a folder of this repository, from a client built for phones. */
export async function layOut(settings: OperatorSettings, client: string, folder: string) {
  const node = findNode()
  const capacitor = async (...command: string[]) => {
    const { ok, output } = await runTool(['@capacitor/cli/bin/capacitor', ...command], { minutes: 5, cwd: folder, node })
    if (!ok) throw new Error(output)
  }
  for (const part of ['android', 'ios', 'www']) rmSync(join(folder, part), { recursive: true, force: true })

  // Capacitor finds the plugins through the client's dependencies.
  const { name, version, dependencies } = JSON.parse(readFileSync(join(root, 'package.json'), 'utf8'))
  writeFileSync(join(folder, 'package.json'), JSON.stringify({ name, version, private: true, dependencies }, null, 2))
  writeFileSync(join(folder, 'capacitor.config.json'), JSON.stringify(capacitorConfig(settings), null, 2))

  await capacitor('add', 'android')
  await capacitor('add', 'ios')
  finishAndroid(join(folder, 'android'), settings)
  finishIos(join(folder, 'ios'), settings)

  const www = join(folder, 'www')
  cpSync(client, www, { recursive: true })
  const given = JSON.stringify(clientSettings(settings)).replace(/</g, '\\u003c')
  edit(join(www, 'index.html'), [
    /<title>.*<\/title>/, `<title>${xml(settings.name)}</title>\n    <script>operatorSettings = ${given}</script>`])
  writeFileSync(join(www, 'error.html'), errorPage)
  await capacitor('sync')
  // iOS would show the error page whenever a navigation is cancelled.
  edit(join(folder, 'ios/App/App/capacitor.config.json'), [/\t"server": \{[^}]*\},\n/, ''])
  layOutIosWebPage(join(folder, 'ios'))
}
