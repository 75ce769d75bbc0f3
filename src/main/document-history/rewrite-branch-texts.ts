/*
 * Applies one rewriting function to the mentions on a project's non-primary branches, in one write
 * per branch. The generator lists the candidates once and yields the writes; the caller runs each
 * with a transaction. `changed` is filled by the writes themselves, so it is complete only after
 * the last has run.
 */
import { getDb, type Transaction } from '@main/db/database'
import type { Write } from '@main/db/write-in-steps'
import { deserialize } from '@shared/content/rich-content'
import { conceptsTable } from '@shared/db/schemas/concept'
import { documentBranchesTable } from '@shared/db/schemas/document-history'
import { segmentsTable } from '@shared/db/schemas/segment'
import type { LinkSource } from '@shared/documents/link-source'
import { and, eq, or, sql } from 'drizzle-orm'
import { recordBranchChange } from './branch-history'
import { branchTitle, readBranch, verifiedBranchHead } from './branches'

const { id, segment_id, concept_id, is_primary, description } = documentBranchesTable

/**
 * Changes the texts with mentions that stand on branches beside the primary ones, deleted branches
 * too: they can come back. Adds the documents whose branches changed to `changed`.
 */
export function* rewriteBranchTexts(
  projectId: number,
  rewrite: (document: unknown) => unknown,
  changed: LinkSource[],
): Generator<Write> {
  for (const { id, segment_id, concept_id } of listBranchesWithMentions(projectId)) {
    yield transaction => {
      if (!rewriteBranchText(transaction, id, rewrite)) return
      // The filter by project needs a matching segment or concept, so a null segment id means that
      // the concept id is set. A document with several changed branches is added once for each.
      if (segment_id === null) changed.push({ type: 'concept', id: concept_id! })
      else changed.push({ type: 'segment', id: segment_id })
    }
  }
}

/**
 * A branch may have only one kind of owner, so inner joins would drop it. The search in the raw
 * text spares parsing branches without mentions, and a null description doesn't match.
 */
const listBranchesWithMentions = (projectId: number) =>
  getDb()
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
  // Read again in the write's own transaction, because the list may be older than the branch's
  // present text.
  const branch = readBranch(transaction, branchId)
  const head = branch && verifiedBranchHead(branch)
  if (!head) return false
  const document = deserialize(branch.description)
  const rewritten = rewrite(document)
  // Compares identity: `rewrite` must return the same object when it changes nothing, or an equal
  // copy would be recorded as a new revision.
  if (rewritten === document) return false
  const text = JSON.stringify(rewritten)
  // The name is derived again from the rewritten text, so that the two agree.
  const state = { ...branch, name: branchTitle(text, ''), description: text }
  recordBranchChange(transaction, branch, head, state, { origin: 'edit', mergeParentId: null })
  return true
}
