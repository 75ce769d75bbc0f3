import type { Benchmark } from './lib/compare'
import { chapterOf, compareTyping, TypingDesk } from './lib/typing'

/** A key on a segment's page, over one in a bare editable page with the same 10,000 words. */
export default {
  limit: 2,
  otherLimits: { slowestRatio: 2.5 },
  async measure() {
    const desk = new TypingDesk()
    try {
      const [subject, baseline] = await Promise.all([
        desk.openSegment(chapterOf(10_000)),
        desk.openPlainPage(chapterOf(10_000)),
      ])
      return await compareTyping(subject, baseline)
    } finally {
      await desk.close()
    }
  },
} satisfies Benchmark
