import { useSyncStatus } from '@pages/foundation/data/sync/sync-status'
import { useEffect, useState } from 'react'

const SHOW_AFTER_MS = 600
const LINGER_MS = 400

/** Most publishes take a moment, and must not make the header flicker while the writer types. */
export function usePublishingShown(): boolean {
  const isPublishing =
    useSyncStatus(({ enabled, publish }) => enabled && publish.publishing) ?? false
  const [isShown, setIsShown] = useState(false)
  useEffect(() => {
    const timer = setTimeout(
      () => setIsShown(isPublishing),
      isPublishing ? SHOW_AFTER_MS : LINGER_MS,
    )
    return () => clearTimeout(timer)
  }, [isPublishing])
  return isShown
}
