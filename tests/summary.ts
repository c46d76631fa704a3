import type { Reporter } from 'vitest/reporters'

/** The last line of a run: all tests together. A file that could not be run counts as one that failed. */
export default class Summary implements Reporter {
  onTestRunEnd: Reporter['onTestRunEnd'] = (modules, errors) => {
    const count = { passed: 0, failed: errors.length, skipped: 0, pending: 0 }
    for (const module of modules) {
      const tests = [...module.children.allTests()]
      for (const test of tests) count[test.result().state] += 1
      if (!module.ok() && !tests.some((test) => test.result().state === 'failed')) count.failed += 1
    }
    const skipped = count.skipped + count.pending
    // After the other reporters' words.
    process.once('exit', () =>
      console.log(`${count.passed} passed, ${count.failed} failed${skipped ? `, ${skipped} skipped` : ''}`),
    )
  }
}
