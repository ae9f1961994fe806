/** Encodes the shared post, the sharer and the operator. */
export const shareCode = (post: number, uid: number) => Buffer.from(`${post}_${uid}_12`).toString('base64')
