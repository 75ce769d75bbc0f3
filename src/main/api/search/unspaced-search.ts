import { cutText } from '@shared/content/excerpt'
import { SNIPPET_HIGHLIGHT_END, SNIPPET_HIGHLIGHT_START } from '@shared/search/search-snippet'
import { anyOfWords } from '@shared/utils/any-of-words'
import { UNSPACED_LETTER } from '@shared/utils/unspaced-letter'
import { EDIT_TIME } from './edit-time'

/** The index takes a whole run of such letters for one word. */
export const isUnspaced = (query: string) => UNSPACED_LETTER.test(query)

const MAX_WORDS = 32

export const readUnspacedWords = (query: string) =>
  query
    .split(/\s+/)
    .filter(word => /[\p{L}\p{N}]/u.test(word))
    .slice(0, MAX_WORDS)

/** Reads the texts themselves, which takes some milliseconds in a long book. `:words` is a list in JSON. */
export const UNSPACED_SEARCH_STATEMENT = `
  SELECT entity_type AS type, entity_id, name, content_text, icon, ${EDIT_TIME} AS updated_at,
    instr(lower(name), lower(:words ->> 0)) = 0 AS rank
  FROM search_index AS entry
  WHERE project_id = :projectId
    AND entity_type IN ('concept', 'segment')
    AND entity_type = coalesce(:type, entity_type)
    AND NOT EXISTS (
      SELECT 1 FROM json_each(:words) AS word
      WHERE instr(lower(name), lower(word.value)) = 0
        AND instr(lower(coalesce(content_text, '')), lower(word.value)) = 0
    )
  ORDER BY rank, id
  LIMIT :limit`

const LEAD = 40
const LENGTH = 160

/** The text around the first of the words, with all of them marked; empty if none is there. */
export function excerptAround(text: string, words: readonly string[]): string {
  const at = text.search(anyOfWords(words, 'iu'))
  if (at < 0) return ''
  const lead = [...text.slice(Math.max(0, at - 2 * LEAD), at)].slice(-LEAD).join('')
  const rest = text.slice(at)
  const excerpt = (lead + cutText(rest, LENGTH)).replace(
    anyOfWords(words, 'giu'),
    `${SNIPPET_HIGHLIGHT_START}$1${SNIPPET_HIGHLIGHT_END}`,
  )
  return `${lead.length < at ? '...' : ''}${excerpt}${rest.length > LENGTH ? '...' : ''}`
}
