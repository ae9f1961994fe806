import { toGcj02 } from '../gcj02'
import type { Location, Place, Position } from '../location'
import { ask } from './panel'

const places: Place[] = [
  { name: '人民广场', address: '上海市黄浦区人民大道', latitude: 31.2304, longitude: 121.4737 },
  { name: '东湖公园', address: '湖北省武汉市武昌区沿湖大道', latitude: 30.5577, longitude: 114.3777 },
  { name: '花城广场', address: '广东省广州市天河区珠江新城', latitude: 23.1195, longitude: 113.3213 },
  { name: '黄龙体育中心', address: '浙江省杭州市西湖区黄龙路 1 号', latitude: 30.2678, longitude: 120.1297 },
  { name: '城西银泰城', address: '浙江省杭州市拱墅区丰潭路 380 号', latitude: 30.2996, longitude: 120.1036 },
]

export default {
  isOn: async () => 'geolocation' in navigator,
  locate: () => new Promise<Position | null>(resolve => {
    if (!('geolocation' in navigator)) return resolve(null)
    navigator.geolocation.getCurrentPosition(
      ({ coords }) => resolve(toGcj02(coords)),
      () => resolve(null),
      { timeout: 15_000, maximumAge: 10_000 },
    )
  }),
  pick: () => ask<Place | null>({
    title: '选择位置',
    choices: [...places.map((place): [string, Place] => [`${place.name} · ${place.address}`, place]), ['取消', null]],
  }),
  openMap: ({ latitude, longitude, name = '' }) => ask({
    title: '已打开地图',
    text: `${name}\n${latitude}, ${longitude}`.trim(),
    choices: [['返回应用', true]],
  }),
} satisfies Location
