import { refreshAfter } from '@pages/foundation/data/changes/refresh-after'
import { onlineKeys } from '@pages/foundation/data/online/online-keys'
import { useQueryClient } from '@tanstack/react-query'
import { useEffect } from 'react'

/** Keeps the kinds of network requests in flight in the query cache, for the connection indicator. */
export function OnlineActivityListener() {
  const client = useQueryClient()
  useEffect(() => {
    // An event is newer than the response to an earlier request.
    let isOutdated = false
    let hadAccountRequest = false
    const store = (active: readonly string[]) => {
      client.setQueryData(onlineKeys.onlineActivity(), active)
      const hasAccountRequest = active.includes('account')
      if (hadAccountRequest && !hasAccountRequest) void refreshAfter(client, 'accountRequestEnded')
      hadAccountRequest = hasAccountRequest
    }
    const unsubscribe = window.api.onOnlineActivity(active => {
      isOutdated = true
      store(active)
    })
    window.api.getOnlineActivity().then(
      active => isOutdated || store(active),
      error => console.warn('Could not read network activity', error),
    )
    return () => {
      isOutdated = true
      unsubscribe()
    }
  }, [client])
  return null
}
