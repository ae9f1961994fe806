import type { Location, Position } from '../location'
import { onDevelopmentMachine } from '../simulated'
import { webPosition } from '../webPosition'
import { ask } from './panel'

/** The location of the stand-in backend's shops, cinemas and tasks. */
const standInTown: Position = { latitude: 30.276, longitude: 120.13 }

export default {
  isOn: async () => 'geolocation' in navigator,
  async locate() {
    const found = await webPosition({ timeout: onDevelopmentMachine() ? 3000 : 15_000, maximumAge: 10_000 })
    if (typeof found === 'object') return (await import('../gcj02')).toGcj02(found)
    return onDevelopmentMachine() ? standInTown : null
  },
  pick: async () => 'unavailable' as const,
  openMap: ({ latitude, longitude, name = '' }) => ask({
    title: '已打开地图',
    text: `${name}\n${latitude}, ${longitude}`.trim(),
    choices: [['返回应用', true]],
  }),
} satisfies Location
