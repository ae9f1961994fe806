import { build } from '@/config'
import { simulatedPhone } from './simulated'

export interface SystemInfo {
  osName: 'ios' | 'android'
  /** E.g. "16.1.2"; empty if unknown. */
  osVersion: string
  statusBarHeight: number
  ua: string
  screenWidth: number
  screenHeight: number
  windowWidth: number
  windowHeight: number
}

let osName: SystemInfo['osName'] = 'android'
let statusBarHeight = 0
let version = build.packageVersion

/** Android serves the client from https://localhost and blocks http:// pictures and videos on it: they are fetched by https instead. */
function upgradePlainHttp() {
  const policy = { httpEquiv: 'Content-Security-Policy', content: 'upgrade-insecure-requests' }
  document.head.append(Object.assign(document.createElement('meta'), policy))
}

/** Loads the system info that is only available asynchronously. */
export async function openSystem(): Promise<void> {
  if (!__PHONE__) {
    if (simulatedPhone().statusBarHeight) void import('./simulator/statusBar.css')
    return
  }
  const [{ Capacitor }, { StatusBar }, { App }] = await Promise.all([
    import('@capacitor/core'), import('@capacitor/status-bar'), import('@capacitor/app'),
  ])
  if (Capacitor.getPlatform() === 'ios') osName = 'ios'
  else upgradePlainHttp()
  await Promise.allSettled([
    StatusBar.getInfo().then(bar => { statusBarHeight = bar.height }),
    App.getInfo().then(app => { version = app.version }),
  ])
}

/** Makes the text in the status bar white, or dark again. */
export function lightenStatusBar(light: boolean): void {
  if (!__PHONE__) return void document.documentElement.classList.toggle('light-status-bar', light)
  void import('@capacitor/status-bar').then(({ StatusBar, Style }) => StatusBar.setStyle({ style: light ? Style.Dark : Style.Light }))
}

/** Version name of the installed package. */
export const packageVersion = () => version

export function readSystem(): SystemInfo {
  const { innerHeight: windowHeight, innerWidth, navigator: { userAgent: ua }, screen } = window
  if (__PHONE__) {
    const osVersion = /(?:OS|Android) (\d+(?:[._]\d+)*)/.exec(ua)?.[1]?.replaceAll('_', '.') ?? ''
    return {
      osName, osVersion, statusBarHeight, ua, windowHeight, windowWidth: innerWidth,
      screenWidth: screen.width, screenHeight: screen.height,
    }
  }
  // In a wide window the client is centred in a frame, which counts as the simulated phone's screen.
  const windowWidth = document.getElementById('app')?.clientWidth || innerWidth
  const phone = simulatedPhone()
  return {
    osName: phone.system,
    osVersion: phone.systemVersion,
    statusBarHeight: phone.statusBarHeight,
    ua, windowHeight, windowWidth, screenWidth: windowWidth, screenHeight: windowHeight,
  }
}
