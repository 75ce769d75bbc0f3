import { setTimeout as sleep } from 'node:timers/promises'
import { createBackup } from '@main/backup/backups'
import { growWorkspace } from './lib/big-workspace'
import { type Benchmark, percentile, timed } from './lib/compare'
import { openBook, saveThroughHandler, typeSentences } from './lib/segment-saves'

/**
 * What a writer feels of a backup: the slowest 5% of the saves while one runs, over the same while
 * none does.
 */
const benchmark: Benchmark = { limit: 1.5, measure }
export default benchmark

const SAVES = 800
const WARM_UPS = 30
const SAVES_IN_A_TURN = 40
const PAUSE_MS = 5

async function measure() {
  const book = openBook()
  growWorkspace(50)
  const save = saveThroughHandler(book, typeSentences(book, 2000, 2 * SAVES + WARM_UPS))
  for (let saves = 0; saves < WARM_UPS; saves += 1) await save()

  const times = { idle: [] as number[], backingUp: [] as number[] }
  while (times.backingUp.length < SAVES) {
    times.idle.push(...(await timeSaves(save)))
    const backups = keepBackingUp()
    times.backingUp.push(...(await timeSaves(save)))
    await backups.stop()
  }
  book.close()
  const idleMs = percentile(times.idle, 0.95)
  const backingUpMs = percentile(times.backingUp, 0.95)
  return { ratio: backingUpMs / idleMs, backingUpMs, idleMs }
}

async function timeSaves(save: () => Promise<void>): Promise<number[]> {
  const times: number[] = []
  for (let saves = 0; saves < SAVES_IN_A_TURN; saves += 1) {
    times.push(await timed(save))
    await sleep(PAUSE_MS)
  }
  return times
}

/** One backup after the other, so that every save meets one. */
function keepBackingUp() {
  let isStopped = false
  const work = async () => {
    while (!isStopped) await createBackup('Benchmark', '1.0.0', { kind: 'manual' })
  }
  const done = work()
  return {
    stop: () => {
      isStopped = true
      return done
    },
  }
}
