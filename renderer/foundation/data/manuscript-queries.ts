import type { QueryClient } from '@tanstack/react-query'
import { queryKeys } from './query-keys'

type CachedManuscript = { readonly entries?: readonly { readonly segmentId?: number | null }[] }

/** Marks every manuscript stale: what it is made of, and its text. */
export async function invalidateManuscriptQueries(client: QueryClient) {
  await client.invalidateQueries({ queryKey: queryKeys.manuscript() })
  await client.invalidateQueries({ queryKey: queryKeys.manuscriptContent() })
}

/** Marks the manuscripts stale that a segment stands in. */
export const invalidateManuscriptsWithSegment = (client: QueryClient, segmentId: number) =>
  client.invalidateQueries({
    queryKey: queryKeys.manuscript(),
    predicate: ({ state }) => {
      const entries = (state.data as CachedManuscript | undefined)?.entries
      return entries?.some(entry => entry.segmentId === segmentId) ?? false
    },
  })
