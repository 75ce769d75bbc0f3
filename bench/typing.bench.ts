import type { Benchmark } from './lib/compare'
import { compareTyping, TypingDesk } from './lib/typing'

/** A key in the full editor, over one in a bare editable page with the same 10,000 words. */
export default {
  limit: 2,
  async measure() {
    const desk = await TypingDesk.open()
    try {
      return await compareTyping(await desk.openEditor(10_000), await desk.openPlainPage(10_000))
    } finally {
      await desk.close()
    }
  },
} satisfies Benchmark
