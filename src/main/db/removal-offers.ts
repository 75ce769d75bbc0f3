import { runToTheEnd } from '../storage/operation-queue'
import { debugLogger } from '../utils/logger'
import type { SqliteConnection } from './open-database'
import type { RowChange } from './row-changes'

type Offer = {
  /** After a restore, there is another one, where the same ids are other rows. */
  readonly connection: SqliteConnection
  changes: readonly RowChange[]
}

/** What can still be undone, the oldest first. */
const offers = new Map<number, Offer>()
const MOST_OFFERS = 10

let lastId = 0

type CleanUp = () => Promise<unknown>
const cleanUps = new Map<string, CleanUp>()

/**
 * Removes what deleted rows leave behind, such as files, as soon as nothing can come back any more. What
 * still waits when the program ends is found by the next clean-up of its kind.
 */
export function cleanUpAfterOffers(kind: string, cleanUp: CleanUp): void {
  cleanUps.set(kind, cleanUp)
  cleanUpNow()
}

export function addOffer(offer: Offer): number {
  lastId += 1
  offers.set(lastId, offer)
  const [oldest] = offers.keys()
  if (offers.size > MOST_OFFERS) offers.delete(oldest!)
  return lastId
}

/** What comes back does so at once, before any clean-up has its turn. */
export function takeOffer(id: number, connection: SqliteConnection): readonly RowChange[] {
  const offer = offers.get(id)
  endOffer(id)
  if (offer?.connection !== connection) throw new Error('This can no longer be undone.')
  return offer.changes
}

/** Once nobody can take it up any more. */
export function endOffer(id: number): void {
  offers.delete(id)
  cleanUpNow()
}

function cleanUpNow(): void {
  // the end of the program waits for the queue, and sync may hold that for long
  if (cleanUps.size === 0) return
  void runToTheEnd(async () => {
    for (const [kind, cleanUp] of cleanUps) {
      // more may have been offered back while this one waited in the queue, or during a clean-up
      if (offers.size > 0) return
      cleanUps.delete(kind)
      await cleanUp().catch(error =>
        debugLogger.database('error', `Could not clean up after deleted ${kind}`, error),
      )
    }
  })
}
