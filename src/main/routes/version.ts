/*
 * Serves the history of documents and their branches. Most requests begin with the owner, a
 * segment or concept with its id; `getRevisionContent` and `setRevisionMilestone` begin with a
 * bare id instead. Deleting a branch passes `undoable`, so the page may be offered its return, and
 * `restoreDocumentBranch` takes the same owner and id.
 */
import {
  createDocumentBranch,
  deleteDocumentBranch,
  makeDocumentBranchPrimary,
  renameDocumentBranch,
  restoreDocumentBranch,
} from '@main/document-history/change-branches'
import {
  getDocumentBranchComparison,
  getDocumentHistory,
  getFormerNames,
  getRevisionContent,
  listDeletedDocumentBranches,
  listDocumentBranches,
  setRevisionMilestone,
} from '@main/document-history/read-history'
import { checked } from '@main/ipc/handler-table'
import { z } from 'zod'
import { positiveIdSchema } from './arguments'
import { undoable } from './undoable'

const documentOwnerSchema = z.object({
  type: z.enum(['segment', 'concept']),
  id: positiveIdSchema,
})
/**
 * Measures the name as sent, without trimming: a single space passes, while an empty string or 81
 * characters fail.
 */
const branchNameSchema = z.string().min(1).max(80)

/**
 * `as const` keeps this a tuple, so spreading it before another schema still gives each argument
 * its own position and type.
 */
const owned = [documentOwnerSchema, positiveIdSchema] as const

export const versionIpcHandlers = {
  getDocumentHistory: checked(
    [documentOwnerSchema, positiveIdSchema.optional()],
    getDocumentHistory,
  ),
  getFormerNames: checked([documentOwnerSchema], getFormerNames),
  getRevisionContent: checked([positiveIdSchema], getRevisionContent),
  setRevisionMilestone: checked([positiveIdSchema, z.boolean()], setRevisionMilestone),
  listDocumentBranches: checked([documentOwnerSchema], listDocumentBranches),
  createDocumentBranch: checked(
    [documentOwnerSchema, branchNameSchema, positiveIdSchema.optional()],
    createDocumentBranch,
  ),
  renameDocumentBranch: checked([...owned, branchNameSchema], renameDocumentBranch),
  deleteDocumentBranch: checked(owned, deleteDocumentBranch, undoable),
  listDeletedDocumentBranches: checked([documentOwnerSchema], listDeletedDocumentBranches),
  restoreDocumentBranch: checked(owned, restoreDocumentBranch),
  makeDocumentBranchPrimary: checked(owned, makeDocumentBranchPrimary),
  getDocumentBranchComparison: checked([...owned, positiveIdSchema], getDocumentBranchComparison),
}
