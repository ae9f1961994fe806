import { expect, test } from 'vitest'
import { problemsOfBuild } from '../../scripts/oldPhones/check'

test('the built client, its libraries included, uses nothing that the oldest phones lack', () => {
  expect(problemsOfBuild(process.env.CLIENT_FOLDER ?? 'dist/browser')).toEqual([])
})
