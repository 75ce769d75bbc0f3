import { getSqliteConnection } from '@main/db/database'
import { isStorageError } from '@main/db/readable-errors'
import { debugLogger } from '@main/utils/logger'
import { collapseWhitespace } from '@shared/content/collapse-whitespace'
import { safeExtractTextFromContent } from '@shared/content/plain-text'
import type { DocumentKind } from '@shared/content/rich-content'
import { findNames } from '@shared/search/find-names'
import { foldName } from '@shared/search/fold-name'
import {
  hasSnippetHighlight,
  MOST_SEARCH_RESULTS,
  SNIPPET_HIGHLIGHT_END,
  SNIPPET_HIGHLIGHT_START,
  stripSnippetHighlights,
} from '@shared/search/search-snippet'
import { cutText } from '@shared/utils/cut-text'
import { putFirst } from '@shared/utils/put-first'
import { EDIT_TIME } from './edit-time'
import { buildFullTextQueries } from './full-text-query'
import { getMentionNames, type Mentionable } from './mention-names'
import { ENTRIES_STATEMENT, findInWords, hasJoinedWords, isUnspaced } from './search-in-words'

export type SearchResult = {
  readonly type: DocumentKind
  readonly entity_id: number
  readonly name: string
  readonly content_text: string | null
  readonly icon: string | null
  /** Seconds since 1970. */
  readonly updated_at: number | null
  /** The smaller, the better. */
  readonly rank: number
  readonly snippet: string
}

type FoundEntry = Omit<SearchResult, 'snippet'> & {
  readonly text_snippet: string | null
}

const PLAIN_SNIPPET_LENGTH = 160

/**
 * Ordered by the index's own rank: sorting the rows by a computed one would make it cut a snippet from
 * every document that holds the words, only to show fifty.
 */
export const SEARCH_STATEMENT = `
  SELECT entry.entity_type AS type, entry.entity_id, entry.name, entry.content_text, entry.icon,
    ${EDIT_TIME} AS updated_at, search_index_fts.rank AS rank,
    snippet(search_index_fts, 1, '${SNIPPET_HIGHLIGHT_START}', '${SNIPPET_HIGHLIGHT_END}', '...', 64)
      AS text_snippet
  FROM search_index_fts CROSS JOIN search_index AS entry ON entry.id = search_index_fts.rowid
  WHERE search_index_fts MATCH :expression AND search_index_fts.rank MATCH 'bm25(10.0, 1.0)'
    AND entry.project_id = :projectId
    AND entry.entity_type IN ('concept', 'segment')
    AND entry.entity_type = coalesce(:type, entry.entity_type)
  ORDER BY search_index_fts.rank
  LIMIT :limit`

const ENTRY_STATEMENT = `
  SELECT entity_type AS type, entity_id, name, content_text, icon, ${EDIT_TIME} AS updated_at,
    0 AS rank, NULL AS text_snippet
  FROM search_index AS entry
  WHERE project_id = :projectId AND entity_type = :type AND entity_id = :id`

/** The segments and concepts that hold what was typed: first those of that name, then those with all the words close together. */
export function globalSearchFTS(projectId: number, query: string): SearchResult[] {
  return search(projectId, query, null)
}

export function searchByEntityType(projectId: number, query: string, type: string): SearchResult[] {
  return search(projectId, query, type)
}

/** Those that are called so come first, as in every list of names: the index favours short texts. */
function search(projectId: number, query: string, type: string | null): SearchResult[] {
  const text = query.normalize()
  const isSearchable = hasJoinedWords(text) || buildFullTextQueries(text).length > 0
  if (!isSearchable || !foldName(text)) return []
  const all = getMentionNames(projectId).filter(each => !type || each.type === type)
  const { shown: named } = findNames(all, ({ names }) => names, text, {
    atWordStart: true,
    most: MOST_SEARCH_RESULTS,
  })
  const found = searchTexts(projectId, text, named, type)
  const known = new Set(found.map(keyOf))
  const others = named.filter(({ type, id }) => !known.has(`${type}-${id}`))
  return putFirst(
    [...found, ...readEntries(projectId, others)],
    named.map(({ type, id }) => `${type}-${id}`),
    keyOf,
  ).slice(0, MOST_SEARCH_RESULTS)
}

const keyOf = ({ type, entity_id }: Pick<SearchResult, 'type' | 'entity_id'>) =>
  `${type}-${entity_id}`

/**
 * The index takes "Lukasz" and "Łukasz" for two words: texts are searched for the name as it is written, too. It reads
 * "Işık", the capitalised "ışık", as "işık", and takes the apostrophe of some Ukrainian texts for a letter.
 */
function spellingsOf(text: string, named: readonly Mentionable[]): readonly string[] {
  const typed = foldName(text)
  const names = named.flatMap(({ names }) => names.filter(name => foldName(name) === typed))
  const turkish = [text.replace(/(?<!\p{L})ı/gu, 'i'), text.replace(/(?<!\p{L})I/gu, 'ı')]
  const others = [
    text.replaceAll('ss', 'ß'),
    text.replaceAll('ß', 'ss'),
    text.replaceAll('oe', 'œ'),
    text.replaceAll('œ', 'oe'),
    text.replace(/['’]/g, 'ʼ'),
  ]
  return [
    ...new Set([text, ...turkish, ...others, ...names].map(name => name.trim().toLowerCase())),
  ]
}

function readEntries(projectId: number, named: readonly Mentionable[]): SearchResult[] {
  const statement = getSqliteConnection().prepare<unknown[], FoundEntry>(ENTRY_STATEMENT)
  return named.flatMap(({ type, id }) => statement.get({ projectId, type, id }) ?? []).map(toResult)
}

function searchTexts(
  projectId: number,
  text: string,
  named: readonly Mentionable[],
  type: string | null,
): SearchResult[] {
  const connection = getSqliteConnection()
  const found = new Map<string, FoundEntry>()
  const keep = (entries: readonly FoundEntry[]) => {
    for (const entry of entries) if (!found.has(keyOf(entry))) found.set(keyOf(entry), entry)
  }
  try {
    const statement = connection.prepare<unknown[], FoundEntry>(SEARCH_STATEMENT)
    const spellings = isUnspaced(text) ? [] : spellingsOf(text, named)
    for (const spelling of spellings) {
      // no text is found by two searches of one spelling
      let limit = MOST_SEARCH_RESULTS
      for (const expression of buildFullTextQueries(spelling)) {
        if (found.size >= MOST_SEARCH_RESULTS) break
        const entries = statement.all({ expression, projectId, type, limit })
        keep(entries)
        limit -= entries.length
      }
    }
    if (hasJoinedWords(text) && found.size < MOST_SEARCH_RESULTS) {
      const entries = connection.prepare<unknown[], FoundEntry>(ENTRIES_STATEMENT)
      keep(findInWords(entries.all({ projectId, type }), text))
    }
    return [...found.values()].map(toResult)
  } catch (error) {
    // a drive that has gone must not read as "nothing found"; a query that the index refuses finds nothing
    if (isStorageError(error)) throw error
    debugLogger.database('error', 'Error performing FTS search', { projectId, error })
    return []
  }
}

/** The text around the found words, or its beginning where only the name has them. */
function toResult({ text_snippet, ...entry }: FoundEntry): SearchResult {
  const text = safeExtractTextFromContent(entry.content_text, 'asWritten')
  const isFound =
    text_snippet !== null &&
    hasSnippetHighlight(text_snippet) &&
    !looksLikeSerializedRichText(text_snippet)
  return {
    ...entry,
    content_text: text || null,
    snippet: isFound ? text_snippet : buildPlainSnippet(text),
  }
}

/** Entries of older workspaces may hold a document in place of its words. */
function looksLikeSerializedRichText(snippet: string): boolean {
  const text = stripSnippetHighlights(snippet).trim()
  return /^[{[]/.test(text) && text.includes('"type"') && text.includes('"content"')
}

function buildPlainSnippet(text: string): string {
  const line = collapseWhitespace(cutText(text, 10 * PLAIN_SNIPPET_LENGTH))
  if (line.length <= PLAIN_SNIPPET_LENGTH) return line
  return `${cutText(line, PLAIN_SNIPPET_LENGTH).trimEnd()}...`
}
