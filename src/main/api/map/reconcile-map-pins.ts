/*
 * Brings the stored pins of a map in line with a wanted list by the fewest writes. Stored pins are
 * first paired with wanted ones; pairs are updated if they differ, wanted pins without a partner
 * are inserted, and stored pins without one are deleted. Notes follow their pins into and out of
 * the trash. All of it shares one transaction, so a coordinate or reference that fails its check
 * undoes everything, restored notes included.
 */
import { inTransaction, type Transaction } from '@main/db/database'
import { now } from '@shared/db/columns'
import { mapPinsTable } from '@shared/db/schemas/media'
import { type MapPin, type PinPlacement, placementKey, targetKey } from '@shared/maps/map-pin'
import { eq } from 'drizzle-orm'
import { touchProjectInDatabase } from '../project-activity/touch-project'
import { readMapPins } from './map-pins'
import { getMapProjectId } from './maps'
import { restoreNotesOfPins, trashNotesOfPins } from './notes-of-pins'
import { assertNormalizedCoordinates, validateMapPinReference } from './pin-checks'

type TargetPin = PinPlacement & { readonly id?: number; readonly label?: string | null }

/** Makes a map's pins equal to the list, in one transaction. Undo and redo use it. */
export function reconcileMapPins(mapId: number, targets: readonly TargetPin[]) {
  return inTransaction(transaction => {
    const projectId = getMapProjectId(transaction, mapId)
    const stored = readMapPins(transaction, mapId)
    // What is pinned already may lie in the trash by now; that must not block every undo.
    const pinned = new Set(stored.map(targetKey))
    // New means that no stored pin shows the same target, whatever the id. Moving a pin or adding
    // a second one for the same note is not new.
    const isNew = (target: TargetPin) => !pinned.has(targetKey(target))
    // Has to come before the checks below, which reject a note that is still in the trash.
    restoreNotesOfPins(transaction, projectId, targets.filter(isNew))
    for (const target of targets) {
      assertNormalizedCoordinates(target)
      if (isNew(target)) validateMapPinReference(transaction, projectId, target)
    }

    const { matches, unmatched } = matchPins(stored, targets)
    // The filter does the writing: `writePin` runs once for each target, and `written` keeps those
    // that needed a write.
    const written = targets.filter((target, at) =>
      writePin(transaction, mapId, target, matches[at]),
    )
    for (const { id } of unmatched) {
      transaction.delete(mapPinsTable).where(eq(mapPinsTable.id, id)).run()
    }
    // Only after the rows are deleted can a note be found to have no place left.
    trashNotesOfPins(transaction, projectId, unmatched)
    // A list that equals what is stored leaves the project's activity alone.
    if (written.length + unmatched.length > 0) touchProjectInDatabase(projectId, transaction)
    return readMapPins(transaction, mapId)
  })
}

/** By id, then by placement: a pin that undo deleted and redo made again has a new id. */
function matchPins(stored: readonly MapPin[], targets: readonly TargetPin[]) {
  // The key type admits undefined so that a target without an id can be looked up; it finds
  // nothing.
  const byId = new Map<number | undefined, MapPin>(stored.map(pin => [pin.id, pin]))
  const idMatches = targets.map(({ id }) => byId.get(id))
  // Pins claimed by id leave the map before the search by placement, so that no other target can
  // claim them again.
  for (const { id } of targets) byId.delete(id)

  const byPlacement = new Map<string, MapPin[]>()
  for (const pin of byId.values()) {
    byPlacement.set(placementKey(pin), [...(byPlacement.get(placementKey(pin)) ?? []), pin])
  }
  // `pop` hands out each stored pin once. If pins 4 and 5 share a placement and two targets
  // without ids want it, the first gets 5 and the second 4; a third would get none and be
  // inserted.
  const matches = targets.map(
    (target, at) => idMatches[at] ?? byPlacement.get(placementKey(target))?.pop(),
  )
  return { matches, unmatched: [...byPlacement.values()].flat() }
}

/** Returns whether anything had to be written. */
function writePin(transaction: Transaction, map_id: number, target: TargetPin, match?: MapPin) {
  const { x, y, pin_type, ref_id, label = null } = target
  const fields = { x, y, pin_type, ref_id, label }
  if (!match) {
    transaction
      .insert(mapPinsTable)
      .values({ ...fields, map_id })
      .run()
    return true
  }
  // An equal row is skipped, which also keeps its `updated_at`.
  if (placementKey(match) === placementKey(target) && match.label === label) return false
  transaction
    .update(mapPinsTable)
    .set({ ...fields, updated_at: now })
    .where(eq(mapPinsTable.id, match.id))
    .run()
  return true
}
