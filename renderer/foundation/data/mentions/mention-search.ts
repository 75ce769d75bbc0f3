/*
 * Looks up what a mention can point to, through a cached query. The text is normalized before it
 * enters both the key and the request, so spellings that differ only in spacing or case share one
 * answer for 30 seconds.
 */
import { keepPreviousData, useQuery } from '@tanstack/react-query'
import type { Id } from '../keys-under'
import { searchKeys } from '../search/search-keys'
import type { WindowApi } from '../window-api'

export type MentionResult = Awaited<ReturnType<WindowApi['searchMentionEntities']>>[number]
export type ConceptResult = Extract<MentionResult, { readonly type: 'concept' }>

export const collapseSpaces = (text: string) => text.trim().replace(/\s+/g, ' ')

export const isConceptResult = (result: MentionResult): result is ConceptResult =>
  result.type === 'concept'

/** Concepts and segments by name. The previous answer stays as placeholder while the next one loads. */
export function useMentionSearch(projectId: Id, text: string, limit: number, enabled = true) {
  // "  Old   Inn " becomes "old inn". An empty text is not held back and is searched as well.
  const query = collapseSpaces(text).toLowerCase()
  return useQuery({
    queryKey: searchKeys.mentionSearch(projectId, query, limit),
    queryFn: () => window.api.searchMentionEntities(projectId!, query, limit),
    enabled: enabled && projectId !== null,
    staleTime: 30_000,
    placeholderData: keepPreviousData,
  })
}
