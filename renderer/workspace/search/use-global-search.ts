import { searchKeys } from '@pages/foundation/data/search/search-keys'
import { useSettledValue } from '@pages/foundation/data/use-settled-value'
import type { WindowApi } from '@pages/foundation/data/window-api'
import { UNSPACED_LETTER } from '@shared/utils/unspaced-letter'
import { useQuery } from '@tanstack/react-query'
import { useOpenProjectId } from '../open-project'

export type GlobalSearchResult = Awaited<ReturnType<WindowApi['globalSearch']>>[number]

const SHORTEST_QUERY = 2
const TYPING_PAUSE_MS = 300
const FRESH_MS = 30_000
const KEPT_MS = 5 * 60_000
const NOTHING: GlobalSearchResult[] = []

/** One letter is a word in Chinese and Korean, and half of all words in others. */
export const canSearchFor = (query: string) =>
  query.length >= SHORTEST_QUERY || UNSPACED_LETTER.test(query) || /\p{sc=Hangul}/u.test(query)

/** The segments and concepts that hold the typed text, asked for once the typing pauses or is `finished`. */
export function useGlobalSearch(query: string, finished: boolean) {
  const projectId = useOpenProjectId()
  const rested = useSettledValue(query, TYPING_PAUSE_MS)
  const settled = finished ? query : rested
  const canSearch = (text: string) => projectId !== null && canSearchFor(text)
  const { data, isError, isFetching, isPlaceholderData } = useQuery({
    queryKey: searchKeys.globalSearch(projectId, settled),
    queryFn: () => (canSearch(settled) ? window.api.globalSearch(projectId!, settled) : NOTHING),
    enabled: canSearch(settled),
    staleTime: FRESH_MS,
    gcTime: KEPT_MS,
    placeholderData: NOTHING,
  })
  // What is shown for a text before its answer is there must not pass for the answer.
  const isWaiting = query !== settled || (isPlaceholderData && isFetching)
  return canSearch(query)
    ? { data: data ?? NOTHING, isError, isLoading: isWaiting }
    : { data: NOTHING, isError: false, isLoading: false }
}
