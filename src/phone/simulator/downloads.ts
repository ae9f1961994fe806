import type { Downloads } from '../downloads'
import { ask } from './panel'

export default {
  async download(url, progress) {
    try {
      const reply = await fetch(url)
      if (!reply.ok || !reply.body) return { statusCode: reply.status, path: '' }
      const size = Number(reply.headers.get('content-length'))
      let received = 0
      const counted = reply.body.pipeThrough(new TransformStream<Uint8Array<ArrayBuffer>, Uint8Array<ArrayBuffer>>({
        transform(chunk, controller) {
          received += chunk.length
          if (size) progress?.(Math.min(100, Math.floor(received / size * 100)))
          controller.enqueue(chunk)
        },
      }))
      const file = await new Response(counted, { headers: reply.headers }).blob()
      return { statusCode: reply.status, path: URL.createObjectURL(file) }
    } catch {
      return null
    }
  },
  install: () => ask({ title: '安装更新', text: '安装包已下载,是否安装?', choices: [['安装', true], ['取消', false]] }),
} satisfies Downloads
