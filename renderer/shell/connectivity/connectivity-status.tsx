/*
 * Shows the connectivity face as a header button and opens the panel from it. One connectivity
 * object feeds the button's name, the tooltip and the panel, so they agree with each other.
 * Undoing a synced restore is a two-step path: the panel asks for it, the popover closes, and a
 * confirmation dialog beside the popover does the work.
 */
import { useRestorePreviousBackup } from '@pages/features/backups/use-restore-previous-backup'
import { formatDateTime } from '@pages/foundation/format/dates'
import { Button } from '@pages/foundation/kit/button'
import { DeleteConfirmDialog } from '@pages/foundation/kit/popups/delete-confirm-dialog'
import { Popover, PopoverContent, PopoverTrigger } from '@pages/foundation/kit/popups/popover'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { InstalledRestore } from '@shared/sync/sync-status'
import { useState } from 'react'
import { ConnectivityFace } from './connectivity-face'
import { ConnectivityPanel } from './connectivity-panel'
import { useConnectivity } from './use-connectivity'

/** The header's face for sync and the network, and its popover. */
export function ConnectivityStatus() {
  const { t } = useTranslation()
  const connectivity = useConnectivity()
  const { state, title, detail, sync, restore, hasNetwork } = connectivity
  const [isOpen, setIsOpen] = useState(false)
  // Kept here and not in the panel, because the panel closes before the dialog opens. The dialog
  // is a sibling of the popover and so outlives its contents.
  const [isRestoreAsked, setIsRestoreAsked] = useState(false)
  // A lost network is mentioned only where the title doesn't say it already: sync is on and its
  // own state has taken precedence over 'offline'. With sync ready and no network, the button's
  // name joins both facts.
  const network = sync && !hasNetwork && state !== 'offline' ? t('footer.online.offline') : null
  const name = network ? t('footer.sync.withNetwork', { detail: title, network }) : title
  // Every way of closing has to pass through here, including the panel's own buttons, since
  // closing is what marks a restore as seen. Calling `setIsOpen(false)` directly would leave it
  // unseen.
  const changeOpen = (open: boolean) => {
    setIsOpen(open)
    if (!open) connectivity.markRestoreSeen()
  }
  const tooltip = (
    <span className="grid max-w-64 gap-0.5">
      <span className="font-semibold">{title}</span>
      <span>{detail}</span>
      {network && <span>{network}</span>}
    </span>
  )
  return (
    <>
      <Popover open={isOpen} onOpenChange={changeOpen}>
        <PopoverTrigger
          data-testid="connectivity-status"
          render={
            <Button variant="icon" aria-label={name} tooltip={tooltip} tooltipPosition="bottom" />
          }
        >
          <ConnectivityFace state={state} surface="shell" size={20} />
        </PopoverTrigger>
        <PopoverContent aria-label={title} sideOffset={6} className="w-80 gap-4 p-4">
          <ConnectivityPanel
            connectivity={connectivity}
            onClose={() => changeOpen(false)}
            onRestorePrevious={() => setIsRestoreAsked(true)}
          />
        </PopoverContent>
      </Popover>
      {restore && (
        <RestorePreviousDialog
          restore={restore}
          open={isRestoreAsked}
          onClose={() => setIsRestoreAsked(false)}
        />
      )}
    </>
  )
}

interface RestorePreviousDialogProps {
  restore: InstalledRestore
  open: boolean
  onClose: () => void
}

/** Undoes a restore that was made on another computer and synced to this one. */
function RestorePreviousDialog({ restore, open, onClose }: RestorePreviousDialogProps) {
  const { t } = useTranslation()
  // While the restore is pending, `onOpenChange` ignores attempts to close, so the dialog stays
  // until the outcome is known. After confirming, it closes once the promise has been fulfilled.
  const restoring = useRestorePreviousBackup()
  // The moment the earlier version was replaced, which tells the writer which version comes back.
  const date = formatDateTime(restore.replacedAt)
  return (
    <DeleteConfirmDialog
      open={open}
      onOpenChange={() => restoring.isPending || onClose()}
      title={t('footer.sync.restorePrevious.action')}
      description={[
        t('footer.sync.restorePrevious.confirm', { device: restore.device, date }),
        t('footer.sync.restoresEverywhere'),
      ].join(' ')}
      confirmText={t('footer.sync.restorePrevious.action')}
      loadingText={t('updates.backups.restoring')}
      loading={restoring.isPending}
      onConfirm={() => restoring.restore(restore.previousVersionBackupId).then(onClose)}
    />
  )
}
