import { updateDialogueAttributions } from '@main/api/dialogue/update-dialogue-attributions'
import { withCurrentNames } from '@main/api/entity-links/current-names'
import { markMentionsOutdated } from '@main/api/entity-links/outdated-links'
import { updateEntityLinks } from '@main/api/entity-links/update-entity-links'
import type { Transaction } from '@main/db/database'
import { buildSegmentPlanningProjection, excerptOfConcept } from '@shared/content/excerpt'
import { safeExtractTextFromContent } from '@shared/content/plain-text'
import { deserialize, isLooseNode } from '@shared/content/rich-content'
import { keepEditTime } from '@shared/db/columns'
import { segmentsTable } from '@shared/db/schemas/segment'
import type { DocumentOwner } from '@shared/documents/document-owner'
import type { LinkSource } from '@shared/documents/link-source'
import { eq } from 'drizzle-orm'
import { updateExternalLinks } from '../external-link-index/update-external-links'
import {
  readSearchName,
  renameConceptSearchEntry,
  upsertConceptSearchEntry,
  upsertSegmentSearchEntry,
} from './search-entry'

export type DerivedDataChange = {
  /** Whether views of links have to be read again. */
  readonly linksChanged: boolean
  /** What the planning views show of it now. Given when the text was saved. */
  readonly planningProjection?: { readonly planning_excerpt: string }
}

type DocumentRow = {
  readonly project_id: number
  readonly name: string
  /** Spares a write when it is still the right one. */
  readonly planning_excerpt?: string | null
}

/**
 * Rebuilds everything that other views read in place of a document's text. It belongs into the
 * transaction that saved the document, after its row was written: nobody must ever see a new text with
 * old links or search words.
 *
 * `stored` is the document; null when the stored text is no document, absent when only other
 * fields of the row were saved. `legacyText` is what it is found by when it is no document.
 */
export function refreshDocumentDerivedData(
  transaction: Transaction,
  owner: DocumentOwner,
  row: DocumentRow,
  stored?: unknown,
  legacyText?: string | null,
): DerivedDataChange {
  if (readSearchName(transaction, owner) !== row.name) {
    markMentionsOutdated(transaction, row.project_id, owner)
  }
  if (stored === undefined) {
    renameSearchEntry(transaction, owner, row)
    return { linksChanged: false }
  }
  // written with the names of today, as everything below is read from it
  const content = withCurrentNames(transaction, row.project_id, stored)
  const planningProjection =
    owner.type === 'segment'
      ? refreshSegment(transaction, owner.id, row, content, legacyText)
      : { planning_excerpt: excerptOfConcept(content, 'asWritten') }
  if (owner.type === 'concept') {
    upsertConceptSearchEntry(transaction, { ...row, id: owner.id }, content ?? legacyText)
  }
  const { project_id } = row
  const entityLinksChanged = updateEntityLinks(transaction, project_id, owner, content)
  const externalLinksChanged = updateExternalLinks(transaction, project_id, owner, content)
  return { linksChanged: entityLinksChanged || externalLinksChanged, planningProjection }
}

/** The same from the stored row, for a text that was not saved while something changed around it. */
export function rebuildDerivedData(
  transaction: Transaction,
  owner: DocumentOwner,
  row: DocumentRow & { readonly description: string | null },
): void {
  const content = deserialize(row.description)
  const document = isLooseNode(content) ? content : null
  refreshDocumentDerivedData(transaction, owner, row, document, row.description)
}

/** All that is made from a text that nobody searches for: a note, or a document in the trash. */
export function updateLinks(
  transaction: Transaction,
  projectId: number,
  source: LinkSource,
  stored: unknown,
): void {
  const content = withCurrentNames(transaction, projectId, stored)
  updateEntityLinks(transaction, projectId, source, content)
  updateExternalLinks(transaction, projectId, source, content)
}

function renameSearchEntry(
  transaction: Transaction,
  { type, id }: DocumentOwner,
  { project_id, name }: DocumentRow,
): void {
  if (type === 'concept') renameConceptSearchEntry(transaction, id, name)
  else upsertSegmentSearchEntry(transaction, { projectId: project_id, segmentId: id, name })
}

function refreshSegment(
  transaction: Transaction,
  id: number,
  { project_id, name, planning_excerpt }: DocumentRow,
  content: unknown,
  legacyText?: string | null,
) {
  const contentText = safeExtractTextFromContent(content ?? legacyText, 'asWritten')
  upsertSegmentSearchEntry(transaction, { projectId: project_id, segmentId: id, name, contentText })
  const projection = buildSegmentPlanningProjection(content ?? legacyText ?? null, 'asWritten')
  if (planning_excerpt !== projection.planning_excerpt) {
    transaction
      .update(segmentsTable)
      .set({ ...projection, ...keepEditTime })
      .where(eq(segmentsTable.id, id))
      .run()
  }
  updateDialogueAttributions(transaction, project_id, id, content)
  return projection
}
