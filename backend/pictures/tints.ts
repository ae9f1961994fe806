import { darker, entryOf, lighter, numberOf, pick } from './paint'

/** The colours of one picture: the product's main and accent colours, and the background. */
export interface Tint { main: string; accent: string; wall: string }

export const tints: readonly Tint[] = [
  { main: '#ef6f59', accent: '#ffc56e', wall: '#fde6dd' },
  { main: '#2f9d93', accent: '#ffb08f', wall: '#dbf0ec' },
  { main: '#5d70d9', accent: '#ffc95c', wall: '#e2e7fb' },
  { main: '#c8996a', accent: '#5f8577', wall: '#f5eadc' },
  { main: '#e4869e', accent: '#8d74d3', wall: '#fbe5ec' },
  { main: '#434b5e', accent: '#ff8c5e', wall: '#e5e9f0' },
  { main: '#7ca578', accent: '#f2a85d', wall: '#e6f0e0' },
  { main: '#489bdb', accent: '#ff9f78', wall: '#deeefa' },
]

/** Colour names used by shops. The longest name contained in a text wins: "雾霾紫" matches "雾霾", "雅紫" only "紫". */
const named: Record<string, string> = {
  白: '#f3f1ec', 米白: '#efe6d3', 奶油: '#f2e6cb', 黑: '#2f3138', 灰: '#8d9299', 岩灰: '#6f757d', 炭灰: '#4c5058', 亚麻: '#b9ad9b', 银: '#c9cdd3',
  红: '#d2363c', 豆沙: '#b9655f', 浆果: '#8b2f52', 酒红: '#7c2738', 粉: '#f0a9b8', 樱粉: '#f3b5c0', 橙: '#f0803c', 珊瑚: '#f2745c', 黄: '#f2c23e', 金: '#d4ab5e',
  杏: '#ecc9a0', 米色: '#e3d3b5', 燕麦: '#d9c7a8', 奶茶: '#c49a78', 棕: '#8c5a3a', 焦糖: '#a9683a', 咖: '#6f4b37',
  绿: '#4f9d69', 墨绿: '#2c5846', 军绿: '#66704a', 松针: '#3f6b4f', 苔藓: '#7c8a55', 雾绿: '#9dbba2', 薄荷: '#9bd8bf', 湖水: '#58b3a5', 青: '#5fb0ac', 晨雾: '#a3cdc9',
  蓝: '#3f78c9', 雾蓝: '#8fadc8', 湖蓝: '#4ba3c3', 藏青: '#27364f', 紫: '#8d74d3', 雾霾: '#8f86a8', 薰衣草: '#b3a0dc',
}
const names = Object.keys(named).sort((a, b) => b.length - a.length)
const channels = (colour: string) => [1, 3, 5].map(at => parseInt(colour.slice(at, at + 2), 16))
const distance = (a: string, b: string) => channels(a).reduce((sum, value, at) => sum + (value - channels(b)[at]!) ** 2, 0)

/** Builds a tint around a given main colour, taking the accent from the nearest predefined tint. */
function tintIn(main: string): Tint {
  const { accent } = tints.toSorted((a, b) => distance(a.main, main) - distance(b.main, main))[0]!
  const isLight = distance(main, '#ffffff') < 9000
  return { main, accent, wall: isLight ? darker(main, 0.14) : lighter(main, 0.8) }
}

/** Default colours for goods that don't come in arbitrary colours. */
const usual: Record<string, string> = { earbuds: '云白', airFryer: '奶油', lipstick: '正红' }

export const anyColour = (n: number) => pick(tints, n).main

/** `wanted` is a colour name such as "雾蓝" or a hex colour; without it, the tint is derived from `name` and `variant`. */
export function tintOf(name: string, variant = 0, wanted = ''): Tint {
  const colour = wanted || entryOf(usual, name) || ''
  const main = /^#[0-9a-f]{6}$/i.test(colour) ? colour : named[names.find(each => colour.includes(each)) ?? '']
  return main ? tintIn(main) : pick(tints, numberOf(name) + variant * 3)
}
