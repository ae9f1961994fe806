import { AsyncLocalStorage } from 'node:async_hooks'
import { expect, TestRunner, type RunnerTestCase, type RunnerTestFile, type RunnerTestSuite, type TestContext } from 'vitest'
import { patience } from './patience'

declare global {
  var running: AsyncLocalStorage<TestContext> | undefined
}

// Global, since each test file gets its modules anew, and the runner keeps its own.
const running = globalThis.running ??= new AsyncLocalStorage()

/** The test that the caller belongs to, one of several that go on. */
export const currentTest = () => running.getStore()!

const sideBySide = ({ tasks }: RunnerTestSuite) => tasks.forEach(task => {
  task.concurrent = true
  if (task.type === 'suite') sideBySide(task)
})

/** Journeys mostly wait for their clients, so those of one file run side by side. */
export default class JourneyRunner extends TestRunner {
  onCollected(files: RunnerTestFile[]) {
    files.forEach(sideBySide)
    // The runner itself knows only the test that started last.
    expect.poll = (look, options) => currentTest().expect.poll(look, { timeout: patience(), ...options })
  }

  runTask(test: RunnerTestCase) {
    return running.run(test.context, TestRunner.getTestFn(test))
  }
}
