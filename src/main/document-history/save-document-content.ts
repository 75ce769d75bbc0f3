/*
 * Saves an editor's text to the branch it was written on, or hands it to the caller's function for
 * the primary branch. The choice, the checks and the writes share one transaction, so an error in
 * any of them leaves nothing stored. Each path returns a function that runs after the commit,
 * gives notice of the save and supplies the result.
 */
import { touchProjectInDatabase } from '@main/api/project-activity/touch-project'
import { recordWordCountActivity } from '@main/api/stats/word-count-activity'
import { inTransaction, type Transaction } from '@main/db/database'
import { readOwner } from '@main/db/owner-row'
import type { RichContentNode } from '@shared/content/rich-content'
import type { DocumentOwner } from '@shared/documents/document-owner'
import { EditorSaveConflictError } from '@shared/documents/editor-save-conflict'
import { recordBranchChange } from './branch-history'
import { type DocumentBranch, getLiveBranch } from './branches'
import { documentCommitted } from './document-committed'
import { assertBranchSaveBase, type SaveBase } from './save-base'
import { revisionFieldsForSave, type SaveOrigin } from './save-origin'
import { toStoredDocument } from './stored-document'

/** Run once, after the commit. It can't fail, for the save has succeeded. */
export type AfterCommit<Result> = () => Promise<Result>

export type DocumentSave = {
  readonly document: RichContentNode
  /**
   * Left out, the branch keeps the count it had.
   */
  readonly wordCount?: number
  /**
   * Left out, the save goes to the primary branch; a save to another branch can't do without it.
   */
  readonly base?: SaveBase
  /**
   * When set, the save adds no word count activity.
   */
  readonly origin?: SaveOrigin
}

export type SavedBranch = {
  readonly branchId: number
  readonly headId: number
  readonly description: RichContentNode
  readonly content_hash: string
  readonly word_count: number
  readonly updated_at: Date
  readonly project_id: number
  /**
   * Always false, so a caller can tell this result from that of the primary branch.
   */
  readonly isPrimaryBranch: false
}

/**
 * Saves an editor's text to the branch that the editor shows. The primary branch is the document
 * itself, which `writePrimary` saves; a branch that has gone is a conflict, never a save to another.
 */
export async function saveDocumentBranchContent<Saved>(
  owner: DocumentOwner,
  save: DocumentSave,
  writePrimary: (transaction: Transaction, branch?: DocumentBranch) => AfterCommit<Saved>,
): Promise<Saved | SavedBranch> {
  const { base } = save
  const afterCommit = inTransaction((transaction): AfterCommit<Saved | SavedBranch> => {
    // Without a base no branch is named, so the primary writer gets none and has to find it
    // itself.
    if (!base) return writePrimary(transaction)
    const branch = getLiveBranch(transaction, owner, base.branchId)
    if (!branch) throw new EditorSaveConflictError()
    if (branch.is_primary) return writePrimary(transaction, branch)
    // Adding `base` again tells the type checker that it is present, which the optional field of
    // `save` doesn't.
    return saveNonPrimaryBranchContent(transaction, branch, owner, { ...save, base })
  })
  // Reached only once the transaction has returned; a conflict thrown inside it rejects the
  // promise before this.
  return afterCommit()
}

/** Changes the branch's own text. The document, its name, links and search words stay as they are. */
export function saveNonPrimaryBranchContent(
  transaction: Transaction,
  branch: DocumentBranch,
  owner: DocumentOwner,
  save: DocumentSave & { readonly base: SaveBase },
): AfterCommit<SavedBranch> {
  const row = readOwner(transaction, owner)
  // A branch can still be live while its document is deleted, so the owner is checked separately.
  if (!row || row.deleted_at) throw new Error(`Cannot update a deleted ${owner.type}`)
  // Must come before the new revision is recorded: an editor that loaded head 12 is refused when
  // the branch has moved on to 13.
  const head = assertBranchSaveBase(branch, save.base)

  const { document, columns } = toStoredDocument(owner.type, save.document, row.name)
  const word_count = save.wordCount ?? branch.word_count
  const recorded = recordBranchChange(
    transaction,
    branch,
    head,
    { ...columns, word_count },
    revisionFieldsForSave(save.origin),
  )
  // `branch` was read before the change, so its count is the old one: a save from 100 to 120 words
  // is passed on as exactly that pair.
  const activity = save.origin
    ? null
    : recordWordCountActivity(transaction, {
        projectId: row.project_id,
        entityType: owner.type,
        entityId: owner.id,
        titleSnapshot: row.name,
        previousWordCount: branch.word_count,
        newWordCount: word_count,
        isAlternateBranch: true,
      })
  // Takes the same transaction, so the project's mark of activity is undone together with a failed
  // save.
  touchProjectInDatabase(row.project_id, transaction)
  // Returns the document as it was prepared for storage, not as the editor sent it. `updated_at`
  // is the time at which this function runs, not a value read back from the row.
  return async () => {
    await documentCommitted({ owner, activity, isAlternateBranch: true })
    return {
      ...recorded,
      description: document,
      content_hash: columns.content_hash,
      word_count,
      updated_at: new Date(),
      project_id: row.project_id,
      isPrimaryBranch: false,
    }
  }
}
