import { defineConfig, mergeConfig } from 'vitest/config'
import viteConfig from './vite.config.ts'

/** Test files share their worker's browser and modules: starting those for each file takes longer than many journeys. */
const journeys = { runner: './tests/runner.ts', isolate: false }

export default defineConfig(env => mergeConfig(viteConfig(env), {
  test: {
    allowOnly: false,
    // Long timeouts for busy machines, but no retries: they would hide a payment that fails intermittently. Each step of a test has a
    // shorter one of its own.
    testTimeout: 3_600_000,
    hookTimeout: 900_000,
    expect: { poll: { timeout: 30_000 } },
    maxConcurrency: 3,
    projects: [
      {
        extends: true,
        test: { name: 'unit', include: ['src/**/*.test.ts', 'backend/**/*.test.ts', 'scripts/**/*.test.ts'] },
      },
      {
        extends: true,
        test: {
          name: 'journeys',
          include: ['tests/**/*.test.ts'],
          exclude: ['tests/built/**', 'tests/webkit/**'],
          ...journeys,
        },
      },
      {
        extends: true,
        test: {
          name: 'built',
          include: ['tests/built/**/*.test.ts'],
          ...journeys,
        },
      },
      {
        extends: true,
        test: { name: 'webkit', include: ['tests/webkit/**/*.test.ts'] },
      },
    ],
  },
}))
