import type { AdvertReports, RewardAdvert } from '../rewardAdvert'
import { ask } from './panel'

let current: AdvertReports | undefined

const load = (reports: AdvertReports) => setTimeout(() => reports === current && reports.loaded(), 800)

export default {
  async create(_adpid, reports) {
    current = reports
    load(reports)
  },
  async show() {
    const reports = current
    if (!reports) return
    reports.closed(await ask({ title: '激励视频', text: '广告播放中…', choices: [['看完视频', true], ['中途退出', false]] }))
    load(reports)
  },
} satisfies RewardAdvert
