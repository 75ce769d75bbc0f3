/*
 * Changes concepts, with `writeConcept` as the one place where the row is updated. `updateConcept`
 * opens a transaction for it, while an editor's save gets the transaction and the primary branch
 * from `saveDocumentBranchContent`. Within it the old row is read first, then come the base check,
 * the move to another type, the update and the reading of the new row; `followWrittenRow` gets
 * both states.
 */
import { moveConceptToType } from '@main/api/types/move-in-concept-tree'
import { inTransaction, type Transaction } from '@main/db/database'
import { assertPrimarySaveBase, type SaveBase } from '@main/document-history/save-base'
import {
  type DocumentSave,
  saveDocumentBranchContent,
} from '@main/document-history/save-document-content'
import type { SaveOrigin } from '@main/document-history/save-origin'
import { toStoredDocument } from '@main/document-history/stored-document'
import type { RichContentNode } from '@shared/content/rich-content'
import { editTimeAfter } from '@shared/db/ownership'
import { conceptsTable } from '@shared/db/schemas/concept'
import {
  type EditorAppearancePatch,
  normalizeEditorAppearancePatch,
} from '@shared/preferences/editor-appearance'
import { eq } from 'drizzle-orm'
import { followWrittenRow, type WriteOptions } from '../document-write/follow-written-row'
import { readConceptRow } from './concept-row'
import { assertConceptType } from './create-concept'
import { withDetails } from './get-concept'

type Columns = typeof conceptsTable.$inferSelect

/** What may be changed of a concept. The name follows the title of `description`. */
export type ConceptPatch = EditorAppearancePatch &
  Partial<
    Pick<
      Columns,
      | 'word_count'
      | 'type_id'
      | 'icon'
      | 'color'
      | 'exclude_from_word_count'
      | 'displayed_image_id'
      | 'banner_mode'
      | 'banner_image_id'
      | 'banner_position_x'
      | 'banner_position_y'
      | 'sidebar_section_order'
    >
  > & { readonly description?: RichContentNode }

export async function updateConcept(
  id: number,
  patch: ConceptPatch,
  base?: SaveBase,
  origin?: SaveOrigin,
) {
  // The transaction hands back a function, which is called only here, after the transaction has
  // ended.
  const afterCommit = inTransaction(tx => writeConcept(tx, id, patch, { base, origin }))
  return afterCommit()
}

/** Saves what an editor holds to the branch that it shows. */
export function updateConceptContent(id: number, save: DocumentSave) {
  // Only the text and the word count are passed on, so an editor's save can't change the type,
  // icon or colours.
  const { document: description, wordCount: word_count, base, origin } = save
  return saveDocumentBranchContent({ type: 'concept', id }, save, (transaction, primaryBranch) =>
    writeConcept(transaction, id, { description, word_count }, { base, origin, primaryBranch }),
  )
}

/**
 * Changes a concept's row with its history, its derived data and its words of the day, all in the
 * caller's transaction. The returned record is read there too, so nothing can fail after the commit.
 */
export function writeConcept(
  transaction: Transaction,
  id: number,
  { description, type_id, ...columns }: ConceptPatch,
  options: WriteOptions = {},
) {
  const owner = { type: 'concept', id } as const
  // Read before any change, since the checks, the document's name and `followWrittenRow` all need
  // the old state.
  const previous = readPrevious(transaction, id)
  const { base, primaryBranch } = options
  // Stands before the first write, so a save that is refused here has changed nothing yet.
  assertPrimarySaveBase(transaction, owner, base, previous.description, primaryBranch)
  // Undefined leaves the type alone, while null takes the concept out of its type.
  if (type_id !== undefined) changeType(transaction, previous, type_id)

  // Without a `description` this is undefined, and spreading it below adds no columns.
  const stored = description && toStoredDocument('concept', description, previous.name)
  const { editor_background_opacity: opacity, editor_background_color: color } = previous
  // Later spreads win: the normalized appearance replaces the raw values of the patch, and the
  // columns of the stored document come after both. `type_id` isn't set here, as `changeType` has
  // dealt with it, but it is passed to `editTimeAfter` so that a move counts among the changes.
  transaction
    .update(conceptsTable)
    .set({
      ...columns,
      ...normalizeEditorAppearancePatch(columns, opacity, color),
      ...stored?.columns,
      ...editTimeAfter(conceptsTable, { ...columns, ...stored?.columns, type_id }),
    })
    .where(eq(conceptsTable.id, id))
    .run()
  // The row surely exists: `readPrevious` found it, and it is updated here, not removed.
  const row = withDetails(readConceptRow(id)!)
  return followWrittenRow(transaction, owner, { previous, row, patch: columns, stored }, options)
}

/**
 * The query doesn't filter deleted concepts, so that they get an error of their own, distinct from
 * an id that doesn't exist.
 */
function readPrevious(transaction: Transaction, id: number): Columns {
  const concept = transaction.select().from(conceptsTable).where(eq(conceptsTable.id, id)).get()
  if (!concept) throw new Error('Previous concept data not found.')
  if (concept.deleted_at) throw new Error('Cannot update a deleted concept')
  return concept
}

/** The concept goes last in its new type: its old position means nothing there. */
function changeType(transaction: Transaction, concept: Columns, typeId: number | null): void {
  // Without this return, a patch that repeats the current type would send the concept to the end
  // of it.
  if (typeId === concept.type_id) return
  // Null names no type, so there is nothing to check.
  if (typeId !== null) assertConceptType(transaction, concept.project_id, typeId)
  moveConceptToType(concept.id, typeId)
}
