/*
 * Times a publish after each of several saves, in a book grown to 20 MB and then in another grown
 * to 200 MB, and compares the medians.
 */
import { publish } from '@main/sync/testing/computers'
import { growWorkspace } from './lib/big-workspace'
import { type Benchmark, median, timed } from './lib/compare'
import { openBook, saveThroughHandler, typeSentences } from './lib/segment-saves'
import { startPublishing } from './lib/synced-book'

/** Publishing one edit must not take longer as the database grows: 200 MB over 20 MB. */
const benchmark: Benchmark = { limit: 1.55, measure }
export default benchmark

const PUBLISHES = 10

async function measure() {
  const smallMs = await timePublishes(20)
  const largeMs = await timePublishes(200)
  return { ratio: largeMs / smallMs, largeMs, smallMs }
}

async function timePublishes(megabytes: number): Promise<number> {
  const book = openBook()
  growWorkspace(megabytes)
  // One text more than there are publishes: the first is saved before publishing starts.
  const save = saveThroughHandler(book, typeSentences(book, 2000, PUBLISHES + 1))
  await save()
  const stopPublishing = await startPublishing()
  const times: number[] = []
  for (let count = 0; count < PUBLISHES; count += 1) {
    // Gives each publish an edit to send, outside the time that is taken.
    await save()
    times.push(await timed(publish))
  }
  stopPublishing()
  book.close()
  return median(times)
}
