/*
 * Puts current names into the mentions of stored segments and remembers the result for each row
 * object.
 */
import {
  type CurrentNames,
  currentMentionLabel,
  relabelMentions,
} from '@shared/content/entity-mentions'
import { readStoredDocument } from '@shared/content/read-stored-document'
import type { RichContentNode } from '@shared/content/rich-content'
import type { ManuscriptContentRow } from '@shared/manuscript/records'

type Named = { readonly names: CurrentNames; readonly row: ManuscriptContentRow }

/**
 * Holds one result per row, for the names used last. Names are compared by identity, so a change
 * needs a new object; the same pair gives back the same row, which lets caches keyed by it hold.
 */
const known = new WeakMap<ManuscriptContentRow, Named>()

/** The segments with their mentions as the writer sees them: whoever was renamed is so in print. */
export const withCurrentNames = (rows: readonly ManuscriptContentRow[], names: CurrentNames) =>
  rows.map(row => {
    const last = known.get(row)
    if (last?.names === names) return last.row
    const named = nameMentions(row, names)
    known.set(row, { names, row: named })
    return named
  })

function nameMentions(row: ManuscriptContentRow, names: CurrentNames): ManuscriptContentRow {
  // A plain text search spares rows without mentions the parsing. They, and rows whose text can't
  // be read, come back as the same object.
  const document = row.description?.includes('"entityMention"')
    ? (readStoredDocument(row.description) as RichContentNode | null)
    : null
  if (!document) return row
  const named = relabelMentions(document, mention => currentMentionLabel(mention, names))
  return { ...row, description: JSON.stringify(named) }
}
