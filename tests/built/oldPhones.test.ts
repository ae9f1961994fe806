import { expect, test } from 'vitest'
import { problemsOfBuild } from '../../scripts/oldPhones/check'

test('the built client, libraries included, uses no feature that the oldest supported phones lack', () => {
  expect(problemsOfBuild(process.env.CLIENT_FOLDER ?? 'dist/browser')).toEqual([])
})
