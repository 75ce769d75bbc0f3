import { isNotFoundError } from '@shared/utils/not-found'
import { QueryClient } from '@tanstack/react-query'
import { shareUnchanged } from './share-unchanged'

/**
 * Every request is answered on this computer: being offline must not hold one back, and what the
 * page shows changes through its own writes, not through the passing of time.
 */
export function createQueryClient(): QueryClient {
  return new QueryClient({
    defaultOptions: {
      queries: {
        networkMode: 'always',
        refetchOnReconnect: false,
        refetchOnWindowFocus: false,
        structuralSharing: shareUnchanged,
        retry: (failures, error) => failures < 1 && !isNotFoundError(error),
      },
      mutations: { networkMode: 'always' },
    },
  })
}
