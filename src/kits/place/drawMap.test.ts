// @vitest-environment happy-dom
import { point } from 'leaflet'
import { expect, it } from 'vitest'
import { arrowheads } from './drawMap'

it('spaces arrowheads evenly along a path, each pointing forwards', () => {
  // Right, then up, with a repeated point where the phone didn't move.
  const way = [point(0, 0), point(50, 0), point(50, 0), point(50, -45)]
  const heads = arrowheads(way, 2, 40)
  expect(heads.map(([, tip]) => [tip!.x, tip!.y])).toEqual([[21, 0], [50, -11]])
  expect(heads[1]!.map(({ x, y }) => [x, y])).toEqual([[52, -9], [50, -11], [48, -9]])
  expect(arrowheads([point(1, 1)], 2)).toEqual([])
})
