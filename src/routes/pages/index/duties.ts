import { computed, onScopeDispose, ref, shallowRef, watch, type Ref } from 'vue'
import { get, post } from '@/api'
import { ask } from '@/common/feedback'
import { jumpTo, onReturnFromLogin } from '@/common/navigation'
import { isLogin, isSid, type UserInfo } from '@/common/session'
import { platformClosed, platformDefaultConfig } from '@/common/settings'
import { onPageLoad, onPageShow, usePage } from '@/stack/page'
import { tabBar } from '@/stack/tabBar'

/** Calls `attempt` every 500 ms until it returns true or the page closes. */
export function useRetry(attempt: () => boolean): void {
  const timer = setInterval(() => {
    if (attempt()) clearInterval(timer)
  }, 500)
  onScopeDispose(() => clearInterval(timer))
}

/**
 * The operator's notice while the shop is closed, otherwise "". The settings of an earlier launch may say that it is closed until the new
 * ones arrive, so it appears only after a while.
 */
export function useClosedNotice(): Readonly<Ref<string>> {
  const notice = computed(() => (platformClosed() ? platformDefaultConfig()?.platform_close_tips || '系统维护中...' : ''))
  const shown = ref('')
  let waiting: ReturnType<typeof setTimeout> | undefined
  watch(notice, tips => {
    clearTimeout(waiting)
    if (tips && !shown.value) waiting = setTimeout(() => (shown.value = tips), 1000)
    else shown.value = tips
  }, { immediate: true })
  onScopeDispose(() => clearTimeout(waiting))

  let hidden = false
  watch([shown, () => tabBar.visible], ([tips, visible]) => {
    if (tips ? !visible : !hidden) return
    hidden = Boolean(tips)
    tabBar.visible = !hidden
  })
  return shown
}

/** Parcels with an unpaid overweight surcharge. */
export interface Overweight {
  count: number
  /** The operator lets the user pay later. */
  canWait: boolean
}

export function useOverweightNotice(): Ref<Overweight | undefined> {
  const overweight = shallowRef<Overweight>()
  async function check() {
    if (!isLogin()) return
    const { code, data } = await get<{ count?: number | string; supplement_index_pop?: number | string }>('postEx_checkOrder')
    const [count, mode] = [Number(data?.count ?? 0), Number(data?.supplement_index_pop ?? 0)]
    if (code === 200 && count && mode) overweight.value = { count, canWait: mode === 1 }
  }
  onPageLoad(check)
  onReturnFromLogin(check)
  return overweight
}

/** If the operator pays out through WeChat, prompts the user on every visit until a WeChat account is bound. */
export function useWeChatPrompt(): void {
  const page = usePage()
  let asking = false

  async function check() {
    await isSid()
    const { code, data } = await post<{ force_wechat_auth?: number | string }>('postCo_Restrict')
    const force = Number(data?.force_wechat_auth ?? 0)
    if (code !== 200 || !force) return
    const reply = await post<{ userInfo?: UserInfo }>('getUs_UserInfo')
    if (reply.code !== 200 || reply.data.userInfo?.bind_wechat || !page.shown || asking) return
    asking = true
    const goes = await ask('你还未完善微信信息绑定,请前去绑定吧~', {
      page, title: '温馨提示', cancel: force === 2, confirmText: '去完善', cancelText: '稍后完善',
    })
    asking = false
    if (goes) jumpTo('/pages/set/set')
  }
  onPageShow(() => {
    if (isLogin()) void check()
  })
}
