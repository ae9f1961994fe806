// Paths on the image host. No imports here: `npm run pictures` loads this file in Node.

export const picturesRoot = '/uploads/image/'
export const guideVideoPath = '/uploads/film/guide.mp4'

const hex = (text: string): string =>
  Array.from(new TextEncoder().encode(text), byte => byte.toString(16).padStart(2, '0')).join('')

/** A picture's path below `picturesRoot`: the upload date, then its name in hexadecimal. */
export const picturePath = (folder: string, name: string): string => `${folder}/${hex(name)}.png`
