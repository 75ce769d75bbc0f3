import { createBackup } from '@main/backup/backups'
import { growWorkspace } from './lib/big-workspace'
import type { Benchmark } from './lib/compare'
import { compareSavesBeside } from './lib/saves-beside'
import { openBook } from './lib/segment-saves'

/**
 * What a writer feels of a backup: the slowest 5% of the saves while one runs, over the same while
 * none does.
 */
const benchmark: Benchmark = { limit: 1.35, measure }
export default benchmark

async function measure() {
  const book = openBook()
  growWorkspace(50)
  const backUp = () => createBackup('Benchmark', '1.0.0', { kind: 'manual' })
  const measurement = await compareSavesBeside(book, backUp)
  book.close()
  return measurement
}
