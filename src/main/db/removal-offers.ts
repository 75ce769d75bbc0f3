import type { SqliteConnection } from './open-database'
import type { RowChange } from './row-changes'

type Offer = {
  /** After a restore, there is another one, where the same ids are other rows. */
  readonly connection: SqliteConnection
  readonly changes: readonly RowChange[]
}

/** What can still be undone, the oldest first. */
const offers = new Map<number, Offer>()
const MOST_OFFERS = 10

export const hasOffers = () => offers.size > 0

let lastId = 0
let isRecording = false

type CleanUp = () => Promise<unknown>
const cleanUps = new Map<string, CleanUp>()

/**
 * Removes what deleted rows leave behind, such as files: at once, or as soon as nothing can come back any
 * more. What still waits when the program ends is found by the next clean-up of its kind.
 */
export async function cleanUpAfterOffers(kind: string, cleanUp: CleanUp): Promise<void> {
  if (isRecording || offers.size > 0) cleanUps.set(kind, cleanUp)
  else await cleanUp()
}

/** Holds back the clean-ups of a removal that is being recorded. */
export function whileRecording<Result>(work: () => Result): Result {
  isRecording = true
  try {
    return work()
  } finally {
    isRecording = false
  }
}

export function addOffer(offer: Offer): number {
  lastId += 1
  offers.set(lastId, offer)
  const [oldest] = offers.keys()
  if (offers.size > MOST_OFFERS) offers.delete(oldest!)
  return lastId
}

export function takeOffer(id: number, connection: SqliteConnection): readonly RowChange[] {
  const offer = offers.get(id)
  offers.delete(id)
  if (offer?.connection !== connection) throw new Error('This can no longer be undone.')
  return offer.changes
}

/** Once nobody can take it up any more. */
export async function endOffer(id: number): Promise<void> {
  offers.delete(id)
  await cleanUpNow()
}

export async function cleanUpNow(): Promise<void> {
  if (offers.size > 0) return
  const waiting = [...cleanUps.values()]
  cleanUps.clear()
  for (const cleanUp of waiting) await cleanUp()
}
