import { refreshDocumentDerivedData } from '@main/api/derived-data/refresh-derived-data'
import type { Transaction } from '@main/db/database'
import { ownerTables } from '@main/db/owner-row'
import { hashString } from '@main/utils/hash'
import { isLooseNode } from '@shared/content/rich-content'
import { getTitleFromDocument } from '@shared/content/title'
import { now } from '@shared/db/columns'
import type { DocumentOwner } from '@shared/documents/document-owner'
import { eq } from 'drizzle-orm'

/**
 * Makes a text the document that the project sees, byte for byte: written anew, it would no longer
 * match the hash that its branch's head records. The caller records history.
 */
export function applyPrimaryDocument(
  transaction: Transaction,
  owner: DocumentOwner,
  row: { readonly project_id: number; readonly name: string },
  text: string | null,
  wordCount: number,
): { name: string } {
  const parsed: unknown = text ? JSON.parse(text) : null
  const document = isLooseNode(parsed) ? parsed : null
  const name = document ? getTitleFromDocument(document, row.name) : row.name
  const table = ownerTables[owner.type]
  transaction
    .update(table)
    .set({
      name,
      description: text,
      content_hash: text === null ? null : hashString(text),
      word_count: wordCount,
      updated_at: now,
    })
    .where(eq(table.id, owner.id))
    .run()
  refreshDocumentDerivedData(transaction, owner, { ...row, name }, document)
  return { name }
}
