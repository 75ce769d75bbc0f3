/*
 * Reads and writes the format of a manuscript, stored as JSON text in one row for each manuscript.
 * Config passes through normalizeFormatConfig on reading and again after a merge, and readers get
 * it together with the layout resolved from it.
 */
import type { DatabaseReader, Transaction } from '@main/db/database'
import { now } from '@shared/db/columns'
import { manuscriptFormatTable as formats } from '@shared/db/schemas/manuscript'
import { normalizeFormatConfig } from '@shared/manuscript/format-config'
import {
  type ManuscriptFormat,
  resolvePublicationLayout,
} from '@shared/manuscript/publication-layout'
import { eq } from 'drizzle-orm'
import type { ManuscriptFormatUpdate } from './inputs'

/** A manuscript has no format row until its format is first written. */
export function getOrDefaultFormat(
  database: DatabaseReader,
  manuscriptId: number,
): ManuscriptFormat {
  const row = database
    .select({ config: formats.config })
    .from(formats)
    .where(eq(formats.manuscript_id, manuscriptId))
    .get()
  return formatForResponse(row?.config)
}

/** Merges key by key; an unusable value, such as null, removes its key. */
export function writeFormatInDatabase(
  transaction: Transaction,
  manuscriptId: number,
  { configPatch, resetConfig }: ManuscriptFormatUpdate,
): void {
  // Starting from the normalized config, a patch replaces the keys it names and leaves the others.
  // A reset wins over a patch sent with it, and keeps the row with an empty config.
  const stored = getOrDefaultFormat(transaction, manuscriptId).config
  const config = JSON.stringify(
    resetConfig ? {} : normalizeFormatConfig({ ...stored, ...configPatch }),
  )
  transaction
    .insert(formats)
    .values({ manuscript_id: manuscriptId, config })
    .onConflictDoUpdate({ target: formats.manuscript_id, set: { config, updated_at: now } })
    .run()
}

function formatForResponse(stored: unknown): ManuscriptFormat {
  const config = normalizeFormatConfig(stored)
  return { config, resolved: resolvePublicationLayout(config) }
}
