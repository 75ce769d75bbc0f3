import { addConceptAlias } from '@main/api/concept/aliases'
import { getConceptById } from '@main/api/concept/get-concept'
import { refreshDocumentDerivedData } from '@main/api/derived-data/refresh-derived-data'
import { addEntityLabel } from '@main/api/label/assign-labels'
import { createLabel } from '@main/api/label/change-labels'
import { getProjectLabels, isLabelNameTaken } from '@main/api/label/label-records'
import { createNote, linkNoteToEntity } from '@main/api/note/change-notes'
import { getSegmentById } from '@main/api/segment/get-segment'
import { conceptTree } from '@main/api/tree/concept-tree'
import { fileTree } from '@main/api/tree/file-tree'
import { getNextPosition } from '@main/api/tree/sibling-tree'
import { inTransaction, type Transaction } from '@main/db/database'
import { ownerTables } from '@main/db/owner-row'
import { seedPrimaryHistory } from '@main/document-history/primary-history'
import { toStoredDocument } from '@main/document-history/stored-document'
import { queueReadableBackupDocument } from '@main/readable-backup/queue-documents'
import { countWordsInContent } from '@shared/content/plain-text'
import { type DocumentKind, emptyDocument } from '@shared/content/rich-content'
import { foldName } from '@shared/search/fold-name'
import { touchProjectInDatabase } from '../project-activity/touch-project'

export type ImportRequest = {
  readonly projectId: number
  /** What the file was called; a title in the text goes first. */
  readonly name: string
  readonly description?: unknown
  readonly tags?: readonly string[]
}

export type ConceptImportRequest = ImportRequest & { readonly aliases?: readonly string[] }

export type SegmentImportRequest = ImportRequest & { readonly note?: unknown }

/** A new segment at the end of the manuscript, from a document that the writer brought along. */
export function importSegment({ note, ...request }: SegmentImportRequest) {
  return inTransaction(transaction => {
    const id = importDocument(transaction, 'segment', request)
    if (note) linkNoteToEntity(createNote(request.projectId, note).id, 'segment', id)
    return getSegmentById(id)
  })
}

/** A new concept without a type. */
export function importConcept({ aliases = [], ...request }: ConceptImportRequest) {
  return inTransaction(transaction => {
    const id = importDocument(transaction, 'concept', request)
    for (const alias of new Set(aliases)) addConceptAlias(id, alias)
    return getConceptById(id)!
  })
}

/** The position is read here: several files come at once, and each has to go behind the last. */
function importDocument(
  transaction: Transaction,
  type: DocumentKind,
  { projectId, name, description = emptyDocument, tags = [] }: ImportRequest,
): number {
  const tree = type === 'segment' ? fileTree : conceptTree
  const { document, columns } = toStoredDocument(type, description, name)
  const row = { project_id: projectId, ...columns, word_count: countWordsInContent(document) }
  const position = getNextPosition(transaction, tree, projectId, null)
  const table = ownerTables[type]
  const { id } = transaction
    .insert(table)
    .values({ ...row, position })
    .returning({ id: table.id })
    .get()
  const owner = { type, id }
  seedPrimaryHistory(transaction, owner, row, 'import')
  refreshDocumentDerivedData(transaction, owner, row, document)
  for (const tag of tags)
    addEntityLabel({
      entityType: type,
      entityId: id,
      labelId: findOrCreateTag(projectId, type, tag),
    })
  touchProjectInDatabase(projectId, transaction)
  queueReadableBackupDocument(owner)
  return id
}

/** Files share their tags. A column of the board is none, so a tag of its name needs another one. */
function findOrCreateTag(projectId: number, type: DocumentKind, name: string): number {
  const tags = getProjectLabels(projectId, type).filter(({ scopes }) => !scopes.includes('kanban'))
  const find = (name: string) => tags.find(tag => foldName(tag.name) === foldName(name))
  const otherName = `${name} (tag)`
  const known = find(name) ?? find(otherName)
  if (known) return known.id
  const free = isLabelNameTaken(projectId, name) ? otherName : name
  return createLabel({ projectId, name: free, ensureUniqueName: true }).id
}
