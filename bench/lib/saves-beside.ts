import { setTimeout as sleep } from 'node:timers/promises'
import { percentile, timed } from './compare'
import { type openBook, saveThroughHandler, typeSentences } from './segment-saves'

const SAVES = 800
const WARM_UPS = 30
const SAVES_IN_A_TURN = 40
const PAUSE_MS = 5

/** The slowest 5% of the saves while `work` runs again and again, over the same while nothing does. */
export async function compareSavesBeside(
  book: ReturnType<typeof openBook>,
  work: () => Promise<unknown>,
) {
  const save = saveThroughHandler(book, typeSentences(book, 2000, 2 * SAVES + WARM_UPS))
  for (let saves = 0; saves < WARM_UPS; saves += 1) await save()

  const times = { idle: [] as number[], busy: [] as number[] }
  while (times.busy.length < SAVES) {
    times.idle.push(...(await timeSaves(save)))
    const stop = keepRepeating(work)
    times.busy.push(...(await timeSaves(save)))
    await stop()
  }
  const idleMs = percentile(times.idle, 0.95)
  const busyMs = percentile(times.busy, 0.95)
  return { ratio: busyMs / idleMs, busyMs, idleMs }
}

async function timeSaves(save: () => Promise<void>): Promise<number[]> {
  const times: number[] = []
  for (let saves = 0; saves < SAVES_IN_A_TURN; saves += 1) {
    times.push(await timed(save))
    await sleep(PAUSE_MS)
  }
  return times
}

/** Without a pause, so that every save meets the work. */
function keepRepeating(work: () => Promise<unknown>) {
  let isStopped = false
  const repeat = async () => {
    while (!isStopped) await work()
  }
  const done = repeat()
  return () => {
    isStopped = true
    return done
  }
}

/** How long each save waits while something else is done. */
export async function waitsDuring(
  work: Promise<unknown>,
  save: () => Promise<void>,
): Promise<number[]> {
  const waits: number[] = []
  let isDone = false
  const end = work.finally(() => {
    isDone = true
  })
  while (!isDone) waits.push(await waitForSave(save))
  await end
  return waits
}

/** From the moment at which the request comes: the program may be busy then. */
export async function waitForSave(save: () => Promise<void>): Promise<number> {
  const due = performance.now() + PAUSE_MS
  await sleep(PAUSE_MS)
  await save()
  return performance.now() - due
}
