import { recordWordCountActivity } from '@main/api/stats/word-count-activity'
import { inTransaction, type Transaction } from '@main/db/database'
import { queueReadableBackupForRelationship } from '@main/readable-backup/queue-documents'
import { countWords } from '@shared/content/word-count'
import { now } from '@shared/db/columns'
import { relationshipsTable } from '@shared/db/schemas/relationship'
import { type DocumentOwner, documentKey } from '@shared/documents/document-owner'
import { eq } from 'drizzle-orm'
import { touchProjectInDatabase } from '../project-activity/touch-project'
import { getActiveEndpoint, getActiveEndpoints, getEndpointOrNull } from './endpoints'
import { enrichRelationships, type RelationshipRow, sourceOf } from './get-relationships'
import { getLiveRelationshipType, readRelationshipType } from './relationship-types'

export type NewRelationships = {
  readonly projectId: number
  readonly sources: readonly DocumentOwner[]
  readonly targets: readonly DocumentOwner[]
  readonly typeId: number
  readonly notes?: string | null
}

/** One relationship for every pair of a source and a target: all of them, or none. */
export function addRelationships(request: NewRelationships): RelationshipRow[] {
  const { projectId, typeId, notes } = request
  const sources = distinct(request.sources)
  const targets = distinct(request.targets)
  return inTransaction(transaction => {
    if (sources.length === 0) throw new Error('At least one relationship source is required')
    getLiveRelationshipType(transaction, projectId, typeId)
    if (targets.length === 0) throw new Error('At least one relationship target is required')
    assertEndsInProject([...sources, ...targets], projectId)
    const rows = sources.flatMap(source =>
      targets.map(target =>
        transaction
          .insert(relationshipsTable)
          .values({
            source_type: source.type,
            source_id: source.id,
            target_type: target.type,
            target_id: target.id,
            type_id: typeId,
            notes,
          })
          .returning()
          .get(),
      ),
    )
    for (const row of rows) recordNotesActivity(transaction, projectId, row, null)
    touchProjectInDatabase(projectId, transaction)
    rows.forEach(queueReadableBackupForRelationship)
    return rows
  })
}

export function addRelationship(
  source: DocumentOwner,
  target: DocumentOwner,
  typeId: number,
  notes?: string | null,
): RelationshipRow {
  const projectId = getActiveEndpoint(source).project_id
  return addRelationships({ projectId, sources: [source], targets: [target], typeId, notes })[0]!
}

/** The ends of a relationship never change. */
export function updateRelationship(
  id: number,
  patch: Partial<Pick<RelationshipRow, 'type_id' | 'notes'>>,
): void {
  inTransaction(transaction => {
    const isThisRow = eq(relationshipsTable.id, id)
    const stored = transaction.select().from(relationshipsTable).where(isThisRow).get()
    if (!stored) throw new Error('Relationship not found')
    const projectId = getActiveEndpoint(sourceOf(stored)).project_id
    if (patch.type_id !== undefined) getLiveRelationshipType(transaction, projectId, patch.type_id)
    const row = transaction
      .update(relationshipsTable)
      .set({ ...patch, updated_at: now })
      .where(isThisRow)
      .returning()
      .get()
    recordNotesActivity(transaction, projectId, row, stored.notes)
    queueReadableBackupForRelationship(row)
    touchProjectInDatabase(projectId, transaction)
  })
}

export function deleteRelationship(id: number): void {
  inTransaction(transaction => {
    const row = transaction
      .update(relationshipsTable)
      .set({ deleted_at: new Date() })
      .where(eq(relationshipsTable.id, id))
      .returning()
      .get()
    if (row) queueReadableBackupForRelationship(row)
    const source = row && getEndpointOrNull(sourceOf(row))
    if (source) touchProjectInDatabase(source.project_id, transaction)
  })
}

function distinct(ends: readonly DocumentOwner[]): DocumentOwner[] {
  return [...new Map(ends.map(end => [documentKey(end), end])).values()]
}

function assertEndsInProject(ends: readonly DocumentOwner[], projectId: number): void {
  const live = getActiveEndpoints(ends)
  if (ends.some(end => live.get(documentKey(end))?.project_id !== projectId)) {
    throw new Error('Relationship endpoints must belong to this project')
  }
}

/** The words of a relationship's notes count as writing. */
function recordNotesActivity(
  transaction: Transaction,
  projectId: number,
  row: RelationshipRow,
  previousNotes: string | null,
): void {
  const previousWordCount = countWords(previousNotes)
  const newWordCount = countWords(row.notes)
  if (previousWordCount === newWordCount) return
  recordWordCountActivity(transaction, {
    projectId,
    entityType: 'relationship',
    entityId: row.id,
    parentEntityType: row.source_type,
    parentEntityId: row.source_id,
    sourceField: 'notes',
    titleSnapshot: activityTitle(transaction, row),
    previousWordCount,
    newWordCount,
  })
}

function activityTitle(transaction: Transaction, row: RelationshipRow): string {
  const [ends] = enrichRelationships([row])
  if (!ends) return `Relationship ${row.id}`
  const typeName = readRelationshipType(transaction, row.type_id)?.name
  return `${ends.source.name} -> ${ends.target.name}${typeName ? ` (${typeName})` : ''}`
}
