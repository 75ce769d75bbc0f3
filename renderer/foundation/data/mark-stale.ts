import type { QueryClient } from '@tanstack/react-query'

/** Has everything read again whose key begins with one of these, where it is in use. */
export async function markStale(client: QueryClient, keys: readonly (readonly unknown[])[]) {
  await Promise.all(keys.map(queryKey => client.invalidateQueries({ queryKey })))
}
