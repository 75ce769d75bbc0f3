import type { RequestContext } from '@desktop-shell'
import { removing, removingInSteps } from '@main/api/removal/removal'
import type { Write } from '@main/db/write-in-steps'
import type { PageEventPayloads } from '@shared/bridge/page-events'

const done = 'removal:done' satisfies keyof PageEventPayloads

/**
 * For `checked`: the request removes or replaces what the writer made. The page that asked hears what
 * went, and offers to bring it back.
 */
export function undoable<Result>({ sender }: RequestContext, remove: () => Result): Result {
  const { result, offer } = removing(remove)
  if (offer) sender.send(done, offer)
  return result
}

/** The same for thousands of rows. Returns why some of them are still there. */
export async function removeInSteps({ sender }: RequestContext, steps: Iterable<Write>) {
  const { offer, failure } = await removingInSteps(steps)
  if (offer) sender.send(done, offer)
  return failure
}
