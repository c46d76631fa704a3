import { availableParallelism } from 'node:os'
import { fileURLToPath } from 'node:url'
import { defineConfig } from 'vitest/config'

/** `npm test`: the unit tests beside the code and the roads in a browser, side by side. */
const root = fileURLToPath(new URL('..', import.meta.url))

export default defineConfig({
  root,
  test: {
    reporters: ['default', './tests/summary.ts'],
    // The browsers of so many files keep every core busy: more of them only wait for each other.
    maxWorkers: availableParallelism(),
    projects: [
      './vite.config.ts',
      {
        root,
        resolve: { alias: { '@': `${root}src` } },
        test: {
          name: 'roads',
          include: ['tests/**/*.road.ts'],
          globalSetup: './tests/prepare.ts',
          testTimeout: 60_000,
          hookTimeout: 60_000,
          // As long as the browser's own steps may take.
          expect: { poll: { timeout: 15_000 } },
        },
      },
    ],
  },
})
