import type { Service } from '../../server/call'

/** Members in a queue of levels, their consumption points, V points and awards. */
export const matrix: Service = {}
