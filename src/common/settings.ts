import { computed, ref } from 'vue'
import { joined, settled, type CallOptions } from '@/api'
import { storage } from '@/phone/storage'
import type { PageLink } from './links'

/** The operator's settings, fetched at every launch. */
export interface PlatformDefaultConfig {
  avatar?: string
  platform_project_name?: string
  platform_project_logo?: string
  platform_tel?: string
  /** 0: closed for maintenance; `platform_close_tips` has the reason. */
  platform_status?: number | string
  platform_close_tips?: string
  platform_use_q?: number | string
  integral?: PointsNaming
  empty_list?: { image?: string; text?: string }
  search_style?: SearchStyle[]
  /** Picture and text shown when access is denied. */
  forbidden?: { image?: string; text?: string }
  /** Pictures of the onboarding slides. */
  guide_page?: string[]
  adv?: { screen?: { status: number | string; type: number | string; manual?: ScreenAdvert } }
}

/** A vertical that the operator has made searchable. */
export interface SearchStyle {
  type: number | string
  /** 1: on. */
  status: number | string
  sort: number | string
  text: string
}

/** A full-screen advert shown at launch for `skip_time` seconds. */
export interface ScreenAdvert {
  ios_pic: string
  android_pic: string
  /** In seconds. */
  skip_time: number | string
  skip_text: string
  /** 3: a round badge, else a wide pill. */
  skip_type: number | string
  /** 2: near the bottom, else at the top right. */
  skip_position: number | string
  skip_url?: PageLink[]
}

export interface PointsNaming {
  name: string
  icon: string
}

const fetched = ref(0)

/** The settings as last received, perhaps at an earlier launch. Computed values follow when new ones arrive. */
export function platformDefaultConfig(): PlatformDefaultConfig | null {
  void fetched.value
  return storage.get<PlatformDefaultConfig>('platformDefaultConfig')
}

/** The operator's name and icon for points. Empty until there are settings. */
export const integralObj = computed<PointsNaming>(() => platformDefaultConfig()?.integral ?? { name: '', icon: '' })
export const pointsName = () => integralObj.value.name || '积分'

export const platformClosed = () => String(platformDefaultConfig()?.platform_status) === '0'

let launched: () => void
/** Resolved once the settings of this launch are stored. */
export const onLaunched = new Promise<void>(resolve => (launched = resolve))

let nextAttempt: ReturnType<typeof setTimeout> | undefined
const firstPause = 3000
/** How long to wait, in ms, before the next attempt. */
let pause = firstPause

/**
 * Fetches and stores the operator's settings, and retries until they have arrived, each time after a longer pause. Concurrent callers share
 * one request.
 */
export function getDefaultConfig(options?: CallOptions) {
  const call = joined<PlatformDefaultConfig>('get', 'getCo_DefaultConfig', {}, options)
  void call.then(({ code, data }) => {
    if (code !== 200) return
    storage.set('platformDefaultConfig', data)
    fetched.value++
    launched()
  })
  void settled(call).then(({ reply }) => {
    clearTimeout(nextAttempt)
    if (reply?.code === 200) return void (pause = firstPause)
    nextAttempt = setTimeout(() => {
      pause = Math.min(60_000, pause * 2)
      getDefaultConfig({ warning: false, recovers: false })
    }, pause)
  })
  return call
}
