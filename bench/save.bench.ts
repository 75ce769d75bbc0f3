import { type Benchmark, compare } from './lib/compare'
import { openBook, saveThroughHandler, typeSentences, writePlainly } from './lib/segment-saves'

/**
 * What a save costs beyond its text: history, links, dialogue, the words of the day. 10,000 words
 * through the request's handler, over one transaction that writes the same text to its row and to the
 * full-text index.
 */
const benchmark: Benchmark = { limit: 3, measure }
export default benchmark

async function measure() {
  const rounds = 100
  const warmUps = 50
  const book = openBook()
  const texts = typeSentences(book, 10_000, rounds + warmUps)
  const subject = saveThroughHandler(book, texts)
  const baseline = writePlainly(book, texts)
  const measured = await compare({ subject, baseline, rounds, warmUps })
  book.close()
  return measured
}
