import { isNotFoundError } from '@shared/utils/not-found'
import { notifyManager, QueryClient } from '@tanstack/react-query'
import { shareUnchanged } from './share-unchanged'

// Pages get new data before whoever awaited it goes on. After the default timeout, a field that has been stored would
// show its old value again for a moment.
notifyManager.setScheduler(queueMicrotask)

/**
 * All requests go to the main process, so queries also run offline. Only the page's own writes change the data, so
 * nothing is refetched when the window gets the focus.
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
