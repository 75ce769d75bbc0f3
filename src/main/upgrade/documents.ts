import { updateEntityLinks } from '@main/api/entity-links/update-entity-links'
import { seedPrimaryHistory } from '@main/document-history/primary-history'
import { hashString } from '@main/utils/hash'
import { countWordsInContent } from '@shared/content/plain-text'
import { normalizeTitleDocument } from '@shared/content/title'
import type { DataMigration } from './migration'
import {
  DOCUMENT_TABLES,
  DOCUMENT_TYPES,
  type DocumentRow,
  keepWordTotals,
  parseDocument,
  rowsOf,
  writeDocument,
} from './stored-documents'

export const runEntityLinksBackfillMigration: DataMigration = ({ sqlite, transaction }) => {
  sqlite.exec('DELETE FROM entity_links')
  for (const type of [...DOCUMENT_TYPES, 'note'] as const) {
    for (const row of rowsOf<DocumentRow & { content?: string | null }>(sqlite, `${type}s`)) {
      const document = parseDocument(type === 'note' ? (row.content ?? null) : row.description)
      if (document && row.deleted_at === null)
        updateEntityLinks(transaction, row.project_id, { type, id: row.id }, document)
    }
  }
}

const UNTITLED = { segment: 'Untitled Segment', concept: 'Untitled Concept' }

/** The stored document with its title as its first block; nothing for plain text, which stays as it is. */
function withTitleHeading({ description }: DocumentRow, fallbackTitle: string) {
  const document = parseDocument(description)
  return document || !description ? normalizeTitleDocument(document, fallbackTitle) : undefined
}

export const runEntityH1TitlesV1Migration: DataMigration = context => {
  for (const type of DOCUMENT_TYPES) {
    for (const row of rowsOf(context.sqlite, DOCUMENT_TABLES[type])) {
      const document = withTitleHeading(row, row.name || UNTITLED[type])
      if (document) writeDocument(context.sqlite, DOCUMENT_TABLES[type], row.id, document)
    }
  }
  keepWordTotals(context)
}

export const runEntityVersionH1TitlesV1Migration: DataMigration = ({ sqlite }) => {
  const write = sqlite.prepare('UPDATE versions SET description = ?, content_hash = ? WHERE id = ?')
  for (const row of rowsOf(sqlite, 'versions')) {
    const document = withTitleHeading(row, row.name)
    const text = document && JSON.stringify(document)
    if (text) write.run(text, hashString(text), row.id)
  }
}

/** Without it, the first save after the upgrade would record the new way of counting as writing. */
export const runWordCountSegmenterV1Migration: DataMigration = context => {
  const { sqlite } = context
  for (const table of Object.values(DOCUMENT_TABLES)) {
    const write = sqlite.prepare(`UPDATE ${table} SET word_count = ? WHERE id = ?`)
    for (const { id, description } of rowsOf(sqlite, table)) {
      const document = parseDocument(description)
      if (document) write.run(countWordsInContent(document), id)
    }
  }
  sqlite.exec('UPDATE project_word_count_totals SET is_stale = 1')
  keepWordTotals(context)
}

export const runDocumentHistoryV1Migration: DataMigration = ({ sqlite, transaction }) => {
  for (const type of DOCUMENT_TYPES) {
    for (const row of rowsOf(sqlite, DOCUMENT_TABLES[type])) {
      seedPrimaryHistory(transaction, { type, id: row.id }, row, 'migration', {
        includeLegacyVersions: true,
      })
    }
  }
}
