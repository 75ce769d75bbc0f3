import { listNotesWithoutPlace, trashNotesWithoutPlace } from '@main/api/trash/notes-without-place'
import { restoreNote } from '@main/api/trash/restore-item'
import type { Transaction } from '@main/db/database'
import { isOneOf } from '@main/db/json-list'
import { notesTable } from '@shared/db/schemas/note'
import type { PinTarget } from '@shared/maps/map-pin'
import { and, isNotNull } from 'drizzle-orm'

const noteIdsOf = (pins: readonly PinTarget[]) =>
  pins.filter(({ pin_type }) => pin_type === 'note').map(({ ref_id }) => ref_id)

/** After these pins have gone: notes that only they showed move to the trash. Returns how many. */
export const trashNotesOfPins = (
  transaction: Transaction,
  projectId: number,
  pins: readonly PinTarget[],
) => trashNotesWithoutPlace(transaction, projectId, noteIdsOf(pins))

/** Before these pins come back: such notes come back with them. */
export function restoreNotesOfPins(
  transaction: Transaction,
  projectId: number,
  pins: readonly PinTarget[],
): void {
  const isTrashed = and(isOneOf(notesTable.id, noteIdsOf(pins)), isNotNull(notesTable.deleted_at))
  for (const id of listNotesWithoutPlace(transaction, projectId, isTrashed)) {
    restoreNote(transaction, id)
  }
}
