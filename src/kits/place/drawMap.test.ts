// @vitest-environment happy-dom
import { point } from 'leaflet'
import { expect, it } from 'vitest'
import { arrowheads } from './drawMap'

it('sets arrowheads at even distances along a way, each with its tip ahead', () => {
  // Along, round a corner and up; the phone stood still for a moment.
  const way = [point(0, 0), point(50, 0), point(50, 0), point(50, -45)]
  const heads = arrowheads(way, 2, 40)
  expect(heads.map(([, tip]) => [tip!.x, tip!.y])).toEqual([[21, 0], [50, -11]])
  expect(heads[1]!.map(({ x, y }) => [x, y])).toEqual([[52, -9], [50, -11], [48, -9]])
  expect(arrowheads([point(1, 1)], 2)).toEqual([])
})
