import { refreshAfter } from '@pages/foundation/data/changes/refresh-after'
import { useQueryClient } from '@tanstack/react-query'
import { useEffect } from 'react'

/** Refreshes what the main process has changed by itself, without a request of this page. */
export function OwnChangeListener() {
  const client = useQueryClient()
  useEffect(() => window.api.onDataChanged(change => void refreshAfter(client, change)), [client])
  return null
}
