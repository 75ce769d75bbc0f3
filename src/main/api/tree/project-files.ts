import { currentNoteLabels } from '@main/api/entity-links/current-note-labels'
import { getLabelsForEntities } from '@main/api/label/entity-labels'
import { getLabelRecords } from '@main/api/label/label-records'
import { logProjectAction } from '@main/api/project/action-log'
import { getDb } from '@main/db/database'
import { hasAlternateDocumentBranches } from '@main/document-history/branches'
import { notesTable } from '@shared/db/schemas/note'
import { relationshipTypesTable } from '@shared/db/schemas/relationship'
import { foldersTable, segmentsTable } from '@shared/db/schemas/segment'
import { and, eq, inArray, isNull, or } from 'drizzle-orm'

/**
 * All that the sidebar builds its trees from: each table is read once for the whole project, and
 * bodies of documents stay where they are.
 */
export function getProjectFiles(projectId: number) {
  return logProjectAction('getFiles', { projectId }, () => {
    const labels = getLabelRecords(projectId)
    const withLabels = <Row extends { readonly id: number }>(
      kind: 'folder' | 'segment' | 'note',
      rows: readonly Row[],
    ) => {
      const labelsOf = getLabelsForEntities(projectId, kind, labels)
      // The rows were read for this answer alone; to copy thousands of them takes longer than to read them.
      return rows.map(row => Object.assign(row, { labels: labelsOf.get(row.id) ?? [] }))
    }
    return {
      folders: withLabels('folder', readFolders(projectId)),
      segments: withLabels('segment', readSegments(projectId)),
      relationshipTypes: readRelationshipTypes(projectId),
      labels: [...labels.values()],
      notes: withLabels('note', readNotes(projectId)),
    }
  })
}

function readFolders(projectId: number) {
  return getDb()
    .select({
      id: foldersTable.id,
      project_id: foldersTable.project_id,
      parent_folder_id: foldersTable.parent_folder_id,
      name: foldersTable.name,
      icon: foldersTable.icon,
      color: foldersTable.color,
      exclude_from_word_count: foldersTable.exclude_from_word_count,
      exclude_from_outline: foldersTable.exclude_from_outline,
      sidebar_section_order: foldersTable.sidebar_section_order,
      position: foldersTable.position,
      folder_type: foldersTable.folder_type,
      created_at: foldersTable.created_at,
      updated_at: foldersTable.updated_at,
    })
    .from(foldersTable)
    .where(and(eq(foldersTable.project_id, projectId), isNull(foldersTable.deleted_at)))
    .all()
}

/** A segment whose folder lies in the trash is not in the tree. */
function readSegments(projectId: number) {
  return getDb()
    .select({
      id: segmentsTable.id,
      project_id: segmentsTable.project_id,
      name: segmentsTable.name,
      folder_id: segmentsTable.folder_id,
      word_count: segmentsTable.word_count,
      exclude_from_word_count: segmentsTable.exclude_from_word_count,
      exclude_from_outline: segmentsTable.exclude_from_outline,
      position: segmentsTable.position,
      sidebar_section_order: segmentsTable.sidebar_section_order,
      readonly: segmentsTable.readonly,
      created_at: segmentsTable.created_at,
      updated_at: segmentsTable.updated_at,
      hasAlternateBranches: hasAlternateDocumentBranches('segment', segmentsTable.id),
    })
    .from(segmentsTable)
    .leftJoin(foldersTable, eq(foldersTable.id, segmentsTable.folder_id))
    .where(
      and(
        eq(segmentsTable.project_id, projectId),
        isNull(segmentsTable.deleted_at),
        isNull(foldersTable.deleted_at),
      ),
    )
    .all()
}

/** Types filed in a live folder, and those without one. */
function readRelationshipTypes(projectId: number) {
  const liveFolders = getDb()
    .select({ id: foldersTable.id })
    .from(foldersTable)
    .where(and(eq(foldersTable.project_id, projectId), isNull(foldersTable.deleted_at)))
  return getDb()
    .select()
    .from(relationshipTypesTable)
    .where(
      or(
        inArray(relationshipTypesTable.folder_id, liveFolders),
        and(
          isNull(relationshipTypesTable.folder_id),
          eq(relationshipTypesTable.project_id, projectId),
        ),
      ),
    )
    .all()
}

function readNotes(projectId: number) {
  const notes = getDb()
    .select({
      id: notesTable.id,
      project_id: notesTable.project_id,
      position: notesTable.position,
      completed: notesTable.completed,
      status: notesTable.status,
      pinned_to_project: notesTable.pinned_to_project,
      created_at: notesTable.created_at,
      updated_at: notesTable.updated_at,
      content: notesTable.content,
    })
    .from(notesTable)
    .where(and(eq(notesTable.project_id, projectId), isNull(notesTable.deleted_at)))
    .all()
  const labels = currentNoteLabels(projectId, notes)
  return notes.map(({ content: _, ...note }) => ({ ...note, label: labels.get(note.id)! }))
}
