import { createApp } from 'vue'
import { deliverWhen } from '@/api/client'
import { getTaoke, launch } from '@/common/application'
import { keepLedgers } from '@/kits/payment/ledgers'
import { app as runtime, closeLaunchScreen, onBackKey, onBackSwipe, onForegroundChange } from '@/phone/app'
import { openStorage, storage } from '@/phone/storage'
import { openSystem, readSystem } from '@/phone/system'
import { findPage } from '@/routes'
import { startHistory } from '@/stack/history'
import { entryRoute, showPagesOf } from '@/stack/pages'
import PageStack from '@/stack/PageStack.vue'
import { backKey, relaunch, toBackground, toForeground, topPage, whenStill } from '@/stack/stack'
import '@/theme/theme.css'

/** A function, since files that it loads may import from this one: awaited out here, each would wait for the other. */
async function start() {
  await Promise.all([openStorage(), openSystem()])

  // The first start after installation keeps what kind of phone this is.
  if (!storage.get('dispose')) storage.set('dispose', readSystem())

  const { osName, statusBarHeight } = readSystem()
  document.documentElement.classList.add(osName)
  if (statusBarHeight) document.documentElement.style.setProperty('--status-bar', `${statusBarHeight}px`)

  showPagesOf(findPage)
  keepLedgers(async () => (await import('@/routes/ledgers')).ledgers)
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

  // Nothing can be swiped off a page that lies on another.
  onBackSwipe(() => {
    if (!topPage()?.settings.transparent) void backKey()
  })

  await (__PHONE__ ? relaunch(`/${entryRoute}`) : startHistory())
}

void start().finally(closeLaunchScreen)
