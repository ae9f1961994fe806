import { posterPicture } from '../../pictures'
import { seconds } from '../../times'

export interface Film {
  id: number
  film_name: string
  cover: string
  /** In seconds. */
  publishDate: number
}

const names = ['长夜有星', '南方来信', '山海之间', '第七个夏天', '霓虹失眠者', '雪线以上', '小镇月亮', '深海邮局', '追风的人', '桂花巷 12 号', '无尽列车', '橘子海']

/** Some have been running for weeks, others come soon. */
export function seedFilms(now = Date.now()): Film[] {
  return names.map((film_name, at) =>
    ({ id: at + 1, film_name, cover: posterPicture(film_name), publishDate: seconds(now) + (at * 4 - 18) * 86_400 }))
}
