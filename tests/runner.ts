import { AsyncLocalStorage } from 'node:async_hooks'
import { expect, TestRunner, type RunnerTestCase, type RunnerTestFile, type RunnerTestSuite, type TestContext } from 'vitest'
import { patience } from './patience'

declare global {
  var running: AsyncLocalStorage<TestContext> | undefined
}

// Global, because each test file gets fresh module instances while the runner keeps its own.
const running = globalThis.running ??= new AsyncLocalStorage()

/** The context of the caller's test; several tests run concurrently. */
export const currentTest = () => running.getStore()!

const sideBySide = ({ tasks }: RunnerTestSuite) => tasks.forEach(task => {
  task.concurrent = true
  if (task.type === 'suite') sideBySide(task)
})

/** Runs the journeys of a file concurrently, since they mostly wait for their clients. */
export default class JourneyRunner extends TestRunner {
  onCollected(files: RunnerTestFile[]) {
    files.forEach(sideBySide)
    // The global `expect` knows only the test that started last.
    expect.poll = (look, options) => currentTest().expect.poll(look, { timeout: patience(), ...options })
  }

  runTask(test: RunnerTestCase) {
    return running.run(test.context, TestRunner.getTestFn(test))
  }
}
