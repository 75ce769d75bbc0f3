import { setTimeout as sleep } from 'node:timers/promises'
import { launchProgram } from '../tests/lib/program'
import { seededRandom } from '../tests/soak/lib/soak'
import { writeChapter } from './lib/chapter'
import type { Benchmark } from './lib/compare'
import { openFilledBook } from './lib/filled-book'
import { readCpuTime } from './lib/process-tree'

/** For what follows a start: the daily backup, the preloaded screens. */
const SETTLE_MS = 30_000
const IDLE_MS = 60_000

/**
 * The processor time of all of the program's processes with a chapter open and nobody typing, over the
 * time that passed. The caret blinks in the text, in a real window if there is a display.
 */
export default {
  limit: 0.02,
  async measure() {
    const hasDisplay = Boolean(process.env.DISPLAY || process.env.WAYLAND_DISPLAY)
    const program = await launchProgram({
      environment: { LARKSPINE_E2E_HEADLESS: hasDisplay ? '0' : '1' },
    })
    try {
      const chapter = JSON.stringify(writeChapter(seededRandom(1), 5000, [1])).replaceAll("'", "''")
      const statements = `UPDATE segments SET description = '${chapter}'`
      const page = await openFilledBook(program, '/segments/1', statements)
      await page.locator('.tiptap > p').first().click()
      await sleep(SETTLE_MS)
      const cpuBefore = readCpuTime(program.processId)
      const start = performance.now()
      await sleep(IDLE_MS)
      const cpuMs = readCpuTime(program.processId) - cpuBefore
      return { ratio: cpuMs / (performance.now() - start), cpuMs }
    } finally {
      await program.dispose()
    }
  },
} satisfies Benchmark
