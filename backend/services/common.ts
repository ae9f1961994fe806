/*
 * Covers what every part of the client needs: session creation, settings, agreements, uploads and
 * feedback. `getCo_Sid` registers the session that guest handlers rely on, and uploads go into
 * `books.files`, from which they are served by URL.
 */
import { randomUUID } from 'node:crypto'
import { Done, blame, refuse, type Service } from '../server/call'

export const common: Service = {
  open: {
    getCo_Sid({ books }) {
      const sid = randomUUID().replaceAll('-', '')
      // The new session holds only its id, with no user attached.
      books.sessions.set(sid, { sid })
      return { sid }
    },

    getCo_DefaultConfig: ({ books }) => books.settings.config,

    postPlatformGetVersion: ({ books }) => books.settings.version ?? [],

    postCo_Restrict: ({ books }) => books.settings.restriction,

    getCo_Agreement: ({ books, params }) => books.settings.agreements[params.text('agreement')] ?? refuse('协议不存在'),
  },

  guest: {
    /** Stores the file and returns its URL; a video also gets a cover. */
    postMa_uploadFile({ books, params, file }) {
      const kind = params.choice('type', ['image', 'video'])
      if (!file) return blame('an upload without its file')
      // Numbered by the Map's size, so with two files stored a JPEG becomes 3.jpg. This stays
      // unique as long as no entry is removed.
      const path = `/uploads/file/${books.files.size + 1}.${extensions[file.type] ?? 'bin'}`
      books.files.set(path, file)
      return kind === 'video' ? { url: path, cover: '/uploads/image/video-cover' } : { url: path }
    },
  },

  member: {
    postCo_Feedback({ books, params, user }) {
      // The `s` flag lets the dot match line breaks, so multi-line feedback counts towards the
      // minimum of 10 characters.
      const content = params.text('content', { max: 300, pattern: /^.{10,}$/s })
      books.feedback.push({ no: user.no, content, images: params.text('images', { or: '' }) })
      return new Done('提交成功，感谢您的反馈')
    },
  },
}

const extensions: Record<string, string> = {
  'image/jpeg': 'jpg',
  'image/png': 'png',
  'image/webp': 'webp',
  'image/gif': 'gif',
  'video/mp4': 'mp4',
  'video/webm': 'webm',
}
