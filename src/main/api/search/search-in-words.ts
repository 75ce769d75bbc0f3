import { VOWEL_MARKS } from '@shared/search/fold-name'
import {
  MOST_SEARCH_RESULTS,
  SNIPPET_HIGHLIGHT_END,
  SNIPPET_HIGHLIGHT_START,
} from '@shared/search/search-snippet'
import { cutText } from '@shared/utils/cut-text'
import { JOINED_LETTER, UNSPACED_LETTER } from '@shared/utils/unspaced-letter'
import { EDIT_TIME } from './edit-time'

/** The index takes a whole run of such letters for one word. */
export const isUnspaced = (query: string) => UNSPACED_LETTER.test(query)

/** The index finds words only by how they begin. */
export const hasJoinedWords = (query: string) => isUnspaced(query) || JOINED_LETTER.test(query)

const MAX_WORDS = 32

const MARKS = `[${VOWEL_MARKS}]*`

/** Arabic letters that many type for each other. */
const ALIKE = ['اأإآ', 'يىی', 'هة', 'كک']

function patternOf(word: string): string {
  const letters = Array.from(word.normalize().replace(new RegExp(MARKS, 'g'), ''))
  const sources = letters.map(letter =>
    /[\p{L}\p{M}\p{N}]/u.test(letter)
      ? `[${ALIKE.find(set => set.includes(letter)) ?? letter}]`
      : String.raw`[^\p{L}\p{N}]`,
  )
  return sources.join(MARKS)
}

/** The texts themselves are searched, which takes some milliseconds in a long book. */
export const ENTRIES_STATEMENT = `
  SELECT entity_type AS type, entity_id, name, content_text, icon, ${EDIT_TIME} AS updated_at,
    0 AS rank, NULL AS text_snippet
  FROM search_index AS entry
  WHERE project_id = :projectId
    AND entity_type IN ('concept', 'segment')
    AND entity_type = coalesce(:type, entity_type)
  ORDER BY id`

type Entry = { readonly name: string; readonly content_text: string | null }

/** The entries that hold all the typed words, also within others: first those whose name has the first one. */
export function findInWords<Found extends Entry>(entries: readonly Found[], query: string) {
  const patterns = query
    .split(/\s+/)
    .filter(word => /[\p{L}\p{N}]/u.test(word))
    .slice(0, MAX_WORDS)
    .map(patternOf)
  const words = patterns.map(pattern => new RegExp(pattern, 'iu'))
  const found = entries.filter(({ name, content_text }) =>
    words.every(word => word.test(name) || word.test(content_text ?? '')),
  )
  const [named, others] = [true, false].map(isNamed =>
    found.filter(({ name }) => words[0]?.test(name) === isNamed),
  )
  return [...named!, ...others!]
    .slice(0, MOST_SEARCH_RESULTS)
    .map(entry => ({ ...entry, text_snippet: excerptAround(entry.content_text ?? '', patterns) }))
}

const LEAD = 40
const LENGTH = 160

/**
 * The text around the first of the words, with all of them marked; empty if none is there. What is joined to a word is
 * marked with it, as by the index: a chapter opens at whole words.
 */
function excerptAround(text: string, patterns: readonly string[]): string {
  // a Hebrew point is both: taken in one way only, or a text full of them holds up the program
  const joined = `(?:(?=${JOINED_LETTER.source}|[${VOWEL_MARKS}]).)*`
  const words = patterns.toSorted((a, b) => b.length - a.length).join('|')
  const anyOfThem = `${joined}(?:${words})${joined}`
  const at = text.search(new RegExp(anyOfThem, 'iu'))
  if (at < 0) return ''
  const lead = [...text.slice(Math.max(0, at - 2 * LEAD), at)].slice(-LEAD).join('')
  const rest = text.slice(at)
  const excerpt = (lead + cutText(rest, LENGTH)).replace(
    new RegExp(anyOfThem, 'giu'),
    `${SNIPPET_HIGHLIGHT_START}$&${SNIPPET_HIGHLIGHT_END}`,
  )
  return `${lead.length < at ? '...' : ''}${excerpt}${rest.length > LENGTH ? '...' : ''}`
}
