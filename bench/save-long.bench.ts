import { type Benchmark, compare } from './lib/compare'
import { openBook, saveThroughHandler, typeSentences } from './lib/segment-saves'

/** A whole book in one segment: ten times the words may take little more than ten times as long. */
const benchmark: Benchmark = { limit: 7.6, measure }
export default benchmark

async function measure() {
  const rounds = 30
  const warmUps = 10
  const book = openBook()
  const saving = (words: number) =>
    saveThroughHandler(book, typeSentences(book, words, rounds + warmUps))
  const measured = await compare({
    subject: saving(100_000),
    baseline: saving(10_000),
    rounds,
    warmUps,
  })
  book.close()
  return measured
}
