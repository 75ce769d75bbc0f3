/*
 * Two guards that run before a pin is written. One rejects coordinates outside the unit square,
 * the other a reference to a note or concept that the project does not have. Both return nothing
 * on success and throw otherwise.
 */
import type { DatabaseReader } from '@main/db/database'
import { conceptsTable } from '@shared/db/schemas/concept'
import { notesTable } from '@shared/db/schemas/note'
import type { PinPlacement, PinTarget } from '@shared/maps/map-pin'
import { and, eq, isNull } from 'drizzle-orm'

export function assertNormalizedCoordinates(pin: Partial<PinPlacement>): void {
  for (const field of ['x', 'y'] as const) {
    // A missing coordinate counts as 0 and passes. The negated range test below also catches NaN
    // from unreadable text, which `value < 0 || value > 1` would let through.
    const value = Number.parseFloat(pin[field] ?? '0')
    if (!(value >= 0 && value <= 1)) {
      throw new Error(`Invalid ${field} coordinate. Expected normalized 0..1`)
    }
  }
}

export function validateMapPinReference(
  database: DatabaseReader,
  projectId: number,
  { pin_type, ref_id }: PinTarget,
): void {
  const table = pin_type === 'concept' ? conceptsTable : notesTable
  // A row in the trash has `deleted_at` set, so it counts as not found.
  const target = database
    .select({ id: table.id })
    .from(table)
    .where(and(eq(table.id, ref_id), eq(table.project_id, projectId), isNull(table.deleted_at)))
    .get()
  if (target) return
  const kind = pin_type === 'concept' ? 'Concept' : 'Note'
  throw new Error(`${kind} ${ref_id} not found in map project`)
}
