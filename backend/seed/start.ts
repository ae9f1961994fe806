/*
 * Holds ready-made start-up content as constants, built once when the module loads, so importers
 * share the same objects and a change made through one is seen by the others.
 */
import { bannerPicture } from '../pictures'

/* Optional start-up screens. The seed enables none of them, to keep start-up fast. */

const screen = { width: 750, height: 1624 }

export const guideSlides = [
  bannerPicture({ title: '逛遍好物', subtitle: '每天都有新发现', tone: 'orange', kind: 'bag', ...screen }),
  bannerPicture({ title: '本地生活', subtitle: '吃喝玩乐一手掌握', tone: 'blue', kind: 'hotpot', ...screen }),
  bannerPicture({ title: '越用越省', subtitle: '积分当钱花', tone: 'purple', icon: 'points', ...screen }),
]

/**
 * Fits the version field of seedSettings, which is undefined until a record like this is assigned.
 */
export const newVersion = {
  version: '1.10.0',
  is_update: 0,
  title: '发现新版本 1.10.0',
  content: '1. 首页打开更快\n2. 订单支持合并支付\n3. 修复已知问题',
  download_type: 2,
  download_address: '/uploads/file/veloria.apk',
  tips: {
    update: { image: bannerPicture({ title: '重要更新', subtitle: '升级后继续使用', tone: 'red', icon: 'security' }), color: '#e8452c' },
    force_update: { image: bannerPicture({ title: '版本更新', subtitle: '更快更稳定', tone: 'orange', icon: 'flash' }), color: '#ed6a0c' },
  },
}
