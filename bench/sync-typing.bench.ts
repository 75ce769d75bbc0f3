import { publishWorkspaceSnapshot } from '@main/sync/publish/publish-pass'
import { growWorkspace } from './lib/big-workspace'
import type { Benchmark } from './lib/compare'
import { compareSavesBeside } from './lib/saves-beside'
import { openBook } from './lib/segment-saves'
import { startPublishing } from './lib/synced-book'

/** What a writer feels of sync: the slowest 5% of the saves while it publishes, over the same when idle. */
const benchmark: Benchmark = { limit: 1.3, measure }
export default benchmark

async function measure() {
  const book = openBook()
  growWorkspace(50)
  const stopPublishing = await startPublishing()
  const measurement = await compareSavesBeside(book, publishWorkspaceSnapshot)
  stopPublishing()
  book.close()
  return measurement
}
