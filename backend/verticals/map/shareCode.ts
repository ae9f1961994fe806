/** Says which post was shared, by whom, and for which operator. */
export const shareCode = (post: number, uid: number) => Buffer.from(`${post}_${uid}_12`).toString('base64')
