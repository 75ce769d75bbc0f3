import { getDb } from '@main/db/database'
import { isOneOf } from '@main/db/json-list'
import { deserialize } from '@shared/content/rich-content'
import { entityNotesJunctionTable, notesTable } from '@shared/db/schemas/note'
import { and, asc, eq, isNull } from 'drizzle-orm'

/** A note on a segment is a task of the writer's. */
export type SegmentTask = ReturnType<typeof getPlanningNotes>[number]

/** The live notes on the segments. A note on two of them is listed for each. */
export function getPlanningNotes(segmentIds: readonly number[]) {
  return getDb()
    .select({ segment_id: entityNotesJunctionTable.entity_id, note: notesTable })
    .from(entityNotesJunctionTable)
    .innerJoin(notesTable, eq(notesTable.id, entityNotesJunctionTable.note_id))
    .where(
      and(
        eq(entityNotesJunctionTable.entity_type, 'segment'),
        isOneOf(entityNotesJunctionTable.entity_id, segmentIds),
        isNull(notesTable.deleted_at),
      ),
    )
    .orderBy(asc(notesTable.position), asc(notesTable.id))
    .all()
    .map(({ segment_id, note }) => ({
      segment_id,
      id: note.id,
      project_id: note.project_id,
      content: deserialize(note.content),
      completed: note.completed,
      color: note.color,
      position: note.position,
      deleted_at: null,
      created_at: note.created_at.toISOString(),
      updated_at: note.updated_at.toISOString(),
    }))
}
