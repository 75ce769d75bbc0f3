import { type QueryClient, useQueryClient } from '@tanstack/react-query'
import { useEffect } from 'react'

/** Starts listening, and returns a function that stops. Must be the same function for all who share it. */
type Subscribe = (client: QueryClient) => () => void

const running = new Map<Subscribe, { users: number; readonly stop: () => void }>()

/** Keeps one subscription to an event of the main process for as long as any component needs it. */
export function useSharedSubscription(subscribe: Subscribe): void {
  const client = useQueryClient()
  useEffect(() => {
    const shared = running.get(subscribe) ?? { users: 0, stop: subscribe(client) }
    running.set(subscribe, shared)
    shared.users++
    return () => {
      if (--shared.users > 0) return
      running.delete(subscribe)
      shared.stop()
    }
  }, [client, subscribe])
}
