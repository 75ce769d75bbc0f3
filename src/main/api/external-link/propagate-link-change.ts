import type { Transaction } from '@main/db/database'
import { recordPrimaryChange } from '@main/document-history/primary-history'
import { queueReadableBackupDocument } from '@main/readable-backup/queue-documents'
import { hashString } from '@main/utils/hash'
import { deserialize } from '@shared/content/rich-content'
import { now } from '@shared/db/columns'
import { conceptsTable } from '@shared/db/schemas/concept'
import { notesTable } from '@shared/db/schemas/note'
import { segmentsTable } from '@shared/db/schemas/segment'
import type { LinkSource } from '@shared/documents/link-source'
import { eq } from 'drizzle-orm'
import type { ExternalLinkRow } from '../external-link-index/external-link-record'
import { updateExternalLinksInDatabase } from '../external-link-index/update-external-links'
import { type DocumentWithLinks, readDocumentsWithLinks } from './documents-with-links'
import { type LinkMarkChange, rewriteLinkMarks } from './rewrite-link-marks'

/** Carries a changed or deleted link into every live document that uses it, and answers which those are. */
export function propagateExternalLinkChangeInDatabase(
  transaction: Transaction,
  link: ExternalLinkRow,
  change: LinkMarkChange,
): LinkSource[] {
  const changed: LinkSource[] = []
  for (const document of readDocumentsWithLinks(transaction, link.project_id)) {
    const rewritten = rewriteLinkMarks(deserialize(document.content), link, change)
    const text = JSON.stringify(rewritten)
    if (rewritten === null || text === document.content) continue
    const source = { type: document.type, id: document.id }
    persistContent(transaction, document, text)
    updateExternalLinksInDatabase(transaction, link.project_id, source, rewritten)
    queueReadableBackupDocument(source)
    changed.push(source)
  }
  return changed
}

function persistContent(
  transaction: Transaction,
  { type, id, name, word_count, content }: DocumentWithLinks,
  text: string,
): void {
  if (type === 'note') {
    const values = { content: text, updated_at: now }
    transaction.update(notesTable).set(values).where(eq(notesTable.id, id)).run()
    return
  }
  const table = type === 'concept' ? conceptsTable : segmentsTable
  const values = { description: text, content_hash: hashString(text), updated_at: now }
  transaction.update(table).set(values).where(eq(table.id, id)).run()
  const before = { name, word_count, description: content }
  recordPrimaryChange(transaction, { type, id }, before, { ...before, description: text })
}
