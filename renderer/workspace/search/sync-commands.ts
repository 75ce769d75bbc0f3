import ArrowReloadHorizontalIcon from '@hugeicons/core-free-icons/ArrowReloadHorizontalIcon'
import RefreshIcon from '@hugeicons/core-free-icons/RefreshIcon'
import { useLoadPreparedChanges, useSyncNow } from '@pages/foundation/data/sync/sync-actions'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useMemo } from 'react'

/** The sync actions, each only while it can run. */
export function useSyncCommands() {
  const { t } = useTranslation()
  const { device, load } = useLoadPreparedChanges()
  const { available, busy, syncNow } = useSyncNow()
  const canSync = available && !busy
  return useMemo(() => {
    const commands = [
      device !== null && {
        id: 'load-sync-changes',
        label: t('searchPage.loadSyncChanges', { device }),
        keywords: ['sync', 'load', 'changes', 'computer'],
        icon: ArrowReloadHorizontalIcon,
        action: load,
      },
      canSync && {
        id: 'sync-now',
        label: t('searchPage.syncNow'),
        keywords: ['sync', 'publish', 'computer', 'folder'],
        icon: RefreshIcon,
        action: syncNow,
      },
    ]
    return commands.filter(command => command !== false)
  }, [t, device, load, canSync, syncNow])
}
