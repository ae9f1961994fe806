// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { whenAtBottom } from './scroll'

test('the end of a page is reached once per height, also if the user is at the new end as soon as it is there', () => {
  const scroller = document.createElement('div')
  let calls = 0
  whenAtBottom(scroller, () => Boolean(++calls))
  const reaches = (scrollTop: number, scrollHeight: number) => {
    const before = calls
    for (const [name, value] of Object.entries({ scrollTop, scrollHeight, clientHeight: 800 })) {
      Object.defineProperty(scroller, name, { value, configurable: true })
    }
    scroller.dispatchEvent(new Event('scroll'))
    return calls > before
  }
  const steps: [top: number, height: number, reached: boolean][] = [
    [0, 800, true], [0, 2000, false], [1100, 2000, true], [1200, 2000, false],
    [2700, 3500, true], [2690, 3500, false], // Content was added, and the user has scrolled on, before the next event.
    [2690, 3600, true], [2690, 5000, false], [4200, 5000, true],
    [0, 800, true], // A shorter list has replaced it.
  ]
  expect(steps.map(([top, height]) => [top, height, reaches(top, height)])).toEqual(steps)
})
