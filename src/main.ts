import { createApp } from 'vue'
import { deliverWhen } from '@/api/client'
import { getTaoke, launch } from '@/common/application'
import { app as runtime, closeLaunchScreen, keepFieldInView, onBackKey, onBackSwipe, onForegroundChange } from '@/phone/app'
import { removeDownloads } from '@/phone/downloads'
import { openStorage, storage } from '@/phone/storage'
import { openSystem, readSystem } from '@/phone/system'
import { findPage } from '@/routes'
import { startHistory } from '@/stack/history'
import { entryRoute, showPagesOf } from '@/stack/pages'
import PageStack from '@/stack/PageStack.vue'
import { backKey, relaunch, toBackground, toForeground, topPage, whenStill } from '@/stack/stack'
import '@/theme/theme.css'

/** A function instead of top-level await: lazily loaded chunks may import from this one, which would deadlock. */
async function start() {
  await Promise.all([openStorage(), openSystem()])

  // Stores the device info at the first launch after installation.
  if (!storage.get('dispose')) storage.set('dispose', readSystem())

  const { osName, statusBarHeight } = readSystem()
  document.documentElement.classList.add(osName)
  if (statusBarHeight) document.documentElement.style.setProperty('--status-bar', `${statusBarHeight}px`)

  showPagesOf(findPage)
  createApp(PageStack).mount('#app')
  deliverWhen(whenStill)
  launch()

  onForegroundChange(foreground => {
    if (!foreground) return toBackground()
    toForeground()
    getTaoke()
  })
  onBackKey(async () => {
    if (!await backKey()) void runtime.quit()
  })

  keepFieldInView()

  // A transparent page is an overlay, so the back swipe doesn't apply to it.
  onBackSwipe(() => {
    if (!topPage()?.settings.transparent) void backKey()
  })

  await (__PHONE__ ? relaunch(`/${entryRoute}`) : startHistory())

  // After the download of an update the client reloads, while the phone's installer still reads the file.
  const [launched] = performance.getEntriesByType('navigation') as PerformanceNavigationTiming[]
  // Old phones: iOS 15.0 has no type, and needs none, since an iPhone installs no downloads.
  if (launched?.type !== 'reload') void removeDownloads()
}

void start().finally(closeLaunchScreen)
