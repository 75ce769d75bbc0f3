import { refreshDocumentDerivedData } from '@main/api/derived-data/refresh-derived-data'
import { createSegmentRow } from '@main/api/segment/create-segment'
import { fileTree } from '@main/api/tree/file-tree'
import { getNextPosition } from '@main/api/tree/sibling-tree'
import { inTransaction, type Transaction } from '@main/db/database'
import { countWordsInContent } from '@shared/content/plain-text'
import { titleDocument } from '@shared/content/title'
import { manuscriptEntriesTable as entries } from '@shared/db/schemas/manuscript'
import { CONTENTS_WITHOUT_SEGMENT } from '@shared/manuscript/vocabulary'
import { and, eq } from 'drizzle-orm'
import { createManuscriptEntry } from './create-entry'
import { readLiveSegment } from './entry-rules'
import { requireManuscript } from './manuscript-row'
import { getManuscriptSections } from './sections'

const TITLE = 'Table of Contents'

/** Adds the contents page to the front matter, or returns the one that the manuscript has. */
export function createTableOfContents(manuscriptId: number) {
  return inTransaction(transaction => {
    const { project_id } = requireManuscript(transaction, manuscriptId, 'Manuscript not found')
    const frontMatter = getManuscriptSections(manuscriptId, transaction).find(
      ({ kind }) => kind === 'front_matter',
    )
    if (!frontMatter) throw new Error('Front Matter section not found')
    const existing = findExisting(transaction, manuscriptId, project_id)
    if (existing) return existing
    const segment = insertContentsSegment(transaction, project_id)
    const entry = createManuscriptEntry({
      manuscript_id: manuscriptId,
      section_id: frontMatter.id,
      entry_type: 'segment',
      segment_id: segment.id,
      title: TITLE,
    })
    return { segment, entry }
  })
}

function findExisting(transaction: Transaction, manuscriptId: number, projectId: number) {
  const entry = transaction
    .select()
    .from(entries)
    .where(and(eq(entries.manuscript_id, manuscriptId), eq(entries.publication_role, 'toc')))
    .get()
  if (!entry) return undefined
  const segment = entry.segment_id && readLiveSegment(transaction, projectId, entry.segment_id)
  if (!segment) throw new Error(CONTENTS_WITHOUT_SEGMENT)
  return { segment, entry }
}

function insertContentsSegment(transaction: Transaction, projectId: number) {
  const description = titleDocument(TITLE)
  const wordCount = countWordsInContent(description)
  const position = getNextPosition(transaction, fileTree, projectId, null)
  const segment = createSegmentRow(transaction, {
    projectId,
    folderId: null,
    name: TITLE,
    description,
    wordCount,
    position,
    publicationRole: 'toc',
  })
  refreshDocumentDerivedData(transaction, { type: 'segment', id: segment.id }, segment, description)
  return segment
}
