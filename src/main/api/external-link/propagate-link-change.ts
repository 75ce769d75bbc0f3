import type { Transaction } from '@main/db/database'
import { deserialize } from '@shared/content/rich-content'
import type { LinkSource } from '@shared/documents/link-source'
import type { ExternalLinkRow } from '../external-link-index/external-link-record'
import { updateExternalLinks } from '../external-link-index/update-external-links'
import { rewriteStoredText } from '../stored-text/stored-text'
import { readDocumentsWithLinks } from './documents-with-links'
import { type LinkMarkChange, rewriteLinkMarks } from './rewrite-link-marks'

/** Applies a changed or deleted link to every live document that uses it. Returns those documents. */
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
    rewriteStoredText(transaction, document, text)
    updateExternalLinks(transaction, link.project_id, source, rewritten)
    changed.push(source)
  }
  return changed
}
