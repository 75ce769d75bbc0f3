/*
 * Takes back a removal or ends the offer to do so, each by one positive id.
 */
import { undoRemoval } from '@main/api/removal/removal'
import { endOffer } from '@main/db/removal-offers'
import { checked } from '@main/ipc/handler-table'
import { positiveIdSchema } from './arguments'

export const removalIpcHandlers = {
  undoRemoval: checked([positiveIdSchema], undoRemoval),
  endRemovalOffer: checked([positiveIdSchema], endOffer),
}
