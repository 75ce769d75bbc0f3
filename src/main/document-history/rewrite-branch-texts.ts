import type { Transaction } from '@main/db/database'
import { deserialize } from '@shared/content/rich-content'
import { conceptsTable } from '@shared/db/schemas/concept'
import { documentBranchesTable } from '@shared/db/schemas/document-history'
import { segmentsTable } from '@shared/db/schemas/segment'
import type { DocumentOwner } from '@shared/documents/document-owner'
import { and, eq, or, sql } from 'drizzle-orm'
import { recordBranchChange } from './branch-history'
import { branchTitle, readBranch, verifiedBranchHead } from './branches'

const { id, segment_id, concept_id, is_primary, description } = documentBranchesTable

/**
 * Changes the texts with mentions that stand on branches beside the primary ones, deleted branches
 * too: they can come back. Returns the documents whose branches changed.
 */
export function rewriteBranchTexts(
  transaction: Transaction,
  projectId: number,
  rewrite: (document: unknown) => unknown,
): DocumentOwner[] {
  return listBranchesWithMentions(transaction, projectId)
    .filter(branch => rewriteBranchText(transaction, branch.id, rewrite))
    .map(branch =>
      branch.segment_id === null
        ? { type: 'concept', id: branch.concept_id! }
        : { type: 'segment', id: branch.segment_id },
    )
}

const listBranchesWithMentions = (transaction: Transaction, projectId: number) =>
  transaction
    .select({ id, segment_id, concept_id })
    .from(documentBranchesTable)
    .leftJoin(segmentsTable, eq(segmentsTable.id, segment_id))
    .leftJoin(conceptsTable, eq(conceptsTable.id, concept_id))
    .where(
      and(
        eq(is_primary, false),
        or(eq(segmentsTable.project_id, projectId), eq(conceptsTable.project_id, projectId)),
        sql`instr(${description}, '"entityMention"') > 0`,
      ),
    )
    .all()

function rewriteBranchText(
  transaction: Transaction,
  branchId: number,
  rewrite: (document: unknown) => unknown,
): boolean {
  const branch = readBranch(transaction, branchId)
  const head = branch && verifiedBranchHead(branch)
  if (!head) return false
  const document = deserialize(branch.description)
  const rewritten = rewrite(document)
  if (rewritten === document) return false
  const text = JSON.stringify(rewritten)
  const state = { ...branch, name: branchTitle(text, ''), description: text }
  recordBranchChange(transaction, branch, head, state, { origin: 'edit', mergeParentId: null })
  return true
}
