/*
 * Carries a change of one external link into the stored texts of its project, within the caller's
 * transaction. Each text found by a search for `"link"` is parsed and rewritten, and is saved only
 * if that altered it. Texts of a link source type are also indexed anew and reported back.
 */
import type { Transaction } from '@main/db/database'
import { findStoredTexts } from '@main/db/stored-texts'
import { deserialize } from '@shared/content/rich-content'
import { isLinkSourceType, type LinkSource } from '@shared/documents/link-source'
import type { ExternalLinkRow } from '../external-link-index/external-link-record'
import { updateExternalLinks } from '../external-link-index/update-external-links'
import { rewriteStoredText } from '../stored-text/rewrite-stored-text'
import { type LinkMarkChange, rewriteLinkMarks } from './rewrite-link-marks'

/** Applies a changed or deleted link to every live text that uses it. Returns the indexed ones. */
export function propagateExternalLinkChangeInDatabase(
  transaction: Transaction,
  link: ExternalLinkRow,
  change: LinkMarkChange,
): LinkSource[] {
  const changed: LinkSource[] = []
  for (const { type, id, content } of findStoredTexts(transaction, link.project_id, '"link"')) {
    const rewritten = rewriteLinkMarks(deserialize(content), link, change)
    const text = JSON.stringify(rewritten)
    // The search is broad: null means that the text holds other links only, and equal JSON that
    // nothing would change.
    if (rewritten === null || text === content) continue
    rewriteStoredText(transaction, { type, id }, text)
    // Other kinds of text are saved as well, but have no entry in the link index to renew.
    if (!isLinkSourceType(type)) continue
    const source = { type, id }
    updateExternalLinks(transaction, link.project_id, source, rewritten)
    changed.push(source)
  }
  return changed
}
