import type { Benchmark } from './lib/compare'
import { compareTyping, TypingDesk } from './lib/typing'

/** A key in the full editor at 100,000 words, over one at 10,000. */
export default {
  limit: 4,
  async measure() {
    const desk = await TypingDesk.open()
    try {
      return await compareTyping(await desk.openEditor(100_000), await desk.openEditor(10_000))
    } finally {
      await desk.close()
    }
  },
} satisfies Benchmark
