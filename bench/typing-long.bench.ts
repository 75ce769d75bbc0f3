import type { Benchmark } from './lib/compare'
import { chapterOf, compareTyping, TypingDesk } from './lib/typing'

/** A key on a segment's page at 100,000 words, over one at 10,000. */
export default {
  limit: 2.75,
  async measure() {
    const desk = new TypingDesk()
    try {
      const [subject, baseline] = await Promise.all([
        desk.openSegment(chapterOf(100_000)),
        desk.openSegment(chapterOf(10_000)),
      ])
      return await compareTyping(subject, baseline)
    } finally {
      await desk.close()
    }
  },
} satisfies Benchmark
