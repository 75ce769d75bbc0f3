import { getLiveNotesByIds } from '@main/api/note/get-notes'
import { getDb } from '@main/db/database'
import { isOneOf } from '@main/db/json-list'
import { entityNotesJunctionTable as links } from '@shared/db/schemas/note'
import type {
  KanbanEntityType,
  KanbanLinkedEntity,
  KanbanNestedNote,
} from '@shared/planning/kanban-board'
import { groupPairs } from '@shared/utils/group-pairs'
import { and, asc, eq, isNull } from 'drizzle-orm'
import { cardTables } from './board-order'

/** The live notes attached to each entity, newest first. */
export function getNestedNotesForKanbanEntities(
  type: KanbanEntityType,
  ids: readonly number[],
): ReadonlyMap<number, readonly KanbanNestedNote[]> {
  const rows = getDb()
    .select({ entityId: links.entity_id, noteId: links.note_id })
    .from(links)
    .where(and(eq(links.entity_type, type), isOneOf(links.entity_id, ids)))
    .all()
  const entitiesOfNote = groupPairs(rows.map(({ noteId, entityId }) => [noteId, entityId]))
  const notes = getLiveNotesByIds([...entitiesOfNote.keys()]).sort(
    (a, b) => b.created_at.localeCompare(a.created_at) || b.id - a.id,
  )
  return groupPairs(
    notes.flatMap(note => {
      const { id, content, completed, color, editor_anchor_count, created_at, updated_at } = note
      const nested = { id, content, completed, color, editor_anchor_count, created_at, updated_at }
      return entitiesOfNote.get(id)!.map(entityId => [entityId, nested] as const)
    }),
  )
}

/** The live concepts, then the live segments, that each note is attached to. */
export function getLinkedEntitiesForNoteCards(
  noteIds: readonly number[],
): ReadonlyMap<number, readonly KanbanLinkedEntity[]> {
  const linksTo = (entityType: KanbanLinkedEntity['entityType']) => {
    const table = cardTables[entityType]
    return getDb()
      .select({ noteId: links.note_id, entityId: table.id, name: table.name })
      .from(links)
      .innerJoin(table, eq(table.id, links.entity_id))
      .where(
        and(
          eq(links.entity_type, entityType),
          isOneOf(links.note_id, noteIds),
          isNull(table.deleted_at),
        ),
      )
      .orderBy(asc(table.id))
      .all()
      .map(({ noteId, ...entity }) => [noteId, { entityType, ...entity }] as const)
  }
  return groupPairs([...linksTo('concept'), ...linksTo('segment')])
}
