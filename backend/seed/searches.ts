import { testUser } from './users'

/** Recent searches, newest first, by the user's `no` or by a guest's session. */
export const seedSearches = () => new Map([[testUser.no, ['降噪耳机', '面膜', '挂耳咖啡', '火锅', '婴儿推车', '纯棉短袖']]])

/** Popular search terms, with their click-through rate in percent. */
export const hotWords: [word: string, rate: number][] = [
  ['蓝牙耳机', 38], ['短袖', 31], ['冰糖橙', 27], ['口红', 22], ['空气炸锅', 18], ['瑜伽垫', 15], ['积木', 12], ['咖啡', 9],
]
