import { shallowRef } from 'vue'
import { joined } from '@/api'
import { storage } from '@/phone/storage'
import type { PageLink } from './links'

/** The operator's settings, fetched at every launch. */
export interface PlatformDefaultConfig {
  avatar?: string
  platform_project_name?: string
  platform_project_logo?: string
  platform_tel?: string
  /** 0: closed for maintenance, for the reason in `platform_close_tips`. */
  platform_status?: number | string
  platform_close_tips?: string
  platform_use_q?: number | string
  integral?: PointsNaming
  empty_list?: { image?: string; text?: string }
  search_style?: SearchStyle[]
  /** What somebody sees where they may not go. */
  forbidden?: { image?: string; text?: string }
  /** Pictures of the slides that greet a newcomer. */
  guide_page?: string[]
  adv?: { screen?: { status: number | string; type: number | string; manual?: ScreenAdvert } }
}

/** A vertical that the operator lets people search. */
export interface SearchStyle {
  type: number | string
  /** 1: on. */
  status: number | string
  sort: number | string
  text: string
}

/** Fills the screen at a start, for as long as `skip_time` says. */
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

/** What the operator calls its points; empty until the settings arrive. */
export const integralObj = shallowRef<PointsNaming>({ name: '', icon: '' })
export const pointsName = () => integralObj.value.name || '积分'

export const platformDefaultConfig = () => storage.get<PlatformDefaultConfig>('platformDefaultConfig')

let launched: () => void
/** Resolved once the settings of this launch are stored. */
export const onLaunched = new Promise<void>(resolve => (launched = resolve))

/** Everyone who needs fresh settings asks here: one request, and whoever asked, its answer is kept. */
export function getDefaultConfig(options?: { recovers?: boolean }) {
  const call = joined<PlatformDefaultConfig>('get', 'getCo_DefaultConfig', {}, options)
  void call.then(({ code, data }) => {
    if (code !== 200) return
    storage.set('platformDefaultConfig', data)
    launched()
    integralObj.value = data.integral ?? { name: '积分', icon: '' }
  })
  return call
}
