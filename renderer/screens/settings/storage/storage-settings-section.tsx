/*
 * Shows the storage part of the settings: the usage bar or a load error, a row for what can be
 * freed, and the workspace's location. The section reads the usage and the path and passes them
 * down, while the row for reclaimable items runs its own query, so failed usage replaces only the
 * bar and leaves the rest working.
 */
import { useReclaimableStorage, useStorageUsage } from '@pages/foundation/data/backups/storage'
import { useSetupRecord } from '@pages/foundation/data/workspace/setup-record'
import { Button } from '@pages/foundation/kit/button'
import { useTranslation } from '@pages/foundation/texts/translate'
import { SettingsSection } from '@pages/workspace/settings/settings-section'
import { useState } from 'react'
import { formatTotalSize, ReclaimableStorageDialog } from './reclaimable-storage-dialog'
import { StorageUsageBar } from './storage-usage-bar'
import { WorkspaceLocationRow } from './workspace-location-row'

/** How much room the workspace takes, what could go, and where it lies. */
export function StorageSettingsSection() {
  const { t } = useTranslation()
  const usage = useStorageUsage()
  // Until the setup record has data the path is an empty string, which the location row takes as
  // not yet known: it shows a skeleton and disables its controls.
  const workspacePath = useSetupRecord().data?.projectPath ?? ''
  return (
    <SettingsSection title={t('workspaceLocation.storage.title')}>
      {usage.isError ? (
        <p role="alert" className="py-4 text-base text-muted-foreground">
          {t('workspaceLocation.storage.loadFailed')}
        </p>
      ) : (
        <StorageUsageBar usage={usage.data} />
      )}
      <ReclaimableRow />
      <WorkspaceLocationRow workspacePath={workspacePath} />
    </SettingsSection>
  )
}

/** Stays mounted after the last item was removed, so that the focus has a place to return to. */
function ReclaimableRow() {
  const { t } = useTranslation()
  const { data: items = [] } = useReclaimableStorage()
  // Closing sets 'closed', not 'unopened', because only 'unopened' lets an empty list hide the
  // row.
  const [review, setReview] = useState<'unopened' | 'open' | 'closed'>('unopened')
  // With two items, both removed in the open dialog, the list is empty but `review` is 'open', so
  // row and dialog stay.
  if (items.length === 0 && review === 'unopened') return null
  return (
    <div
      data-testid="storage-reclaimable"
      tabIndex={-1}
      className="flex min-h-12 items-center justify-between gap-4 outline-none"
    >
      <p className="text-base text-muted-foreground">
        {items.length > 0
          ? t('workspaceLocation.storage.reclaimable.summary', { size: formatTotalSize(items) })
          : t('workspaceLocation.storage.reclaimable.nothingToFree')}
      </p>
      {items.length > 0 && (
        <Button
          variant="ghost"
          size="sm"
          data-testid="storage-reclaimable-review"
          onClick={() => setReview('open')}
        >
          {t('workspaceLocation.storage.reclaimable.review')}
        </Button>
      )}
      <ReclaimableStorageDialog
        open={review === 'open'}
        onClose={() => setReview('closed')}
        items={items}
      />
    </div>
  )
}
