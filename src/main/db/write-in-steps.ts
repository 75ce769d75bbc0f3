import { setTimeout as sleep } from 'node:timers/promises'
import { inTransaction, type Transaction } from './database'
import { getDatabasePath } from './database-path'

const STEP_MS = 10
/** A request takes several turns of the event loop; each would otherwise wait for a step of its own. */
const PAUSE_MS = 4

export type Write = (transaction: Transaction) => void

/**
 * Does thousands of writes in short transactions and lets other requests through between them. What fails
 * undoes its own step only. `run` gives each step its transaction. Stops when the writer opens another workspace:
 * there, the same ids are other rows.
 */
export async function writeInSteps(
  writes: Iterable<Write>,
  run: (step: Write) => unknown = inTransaction,
): Promise<void> {
  const path = getDatabasePath()
  const waiting = writes[Symbol.iterator]()
  let next = waiting.next()
  while (!next.done) {
    if (getDatabasePath() !== path) throw new Error('Another workspace was opened meanwhile')
    run(transaction => {
      const end = performance.now() + STEP_MS
      for (; !next.done && performance.now() < end; next = waiting.next()) next.value(transaction)
    })
    await sleep(PAUSE_MS)
  }
}
