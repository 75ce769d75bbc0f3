/*
 * Lays out the popover: the face with title and detail, the buttons that fit the current state,
 * the details and a footer with sync and settings. It holds no state of its own; the connectivity
 * object and both callbacks come from the parent. Buttons that lead elsewhere first close the
 * popover and then act, while syncing now leaves it open so that its progress stays in view.
 */
import { connectivityAction } from '@pages/features/sync/connectivity-state'
import { describeInstalledRestore } from '@pages/features/sync/connectivity-texts'
import { useOpenSyncChooseDialog } from '@pages/features/sync/sync-choice'
import { useLoadPreparedChanges, useSyncNow } from '@pages/foundation/data/sync/sync-actions'
import { formatDateTime } from '@pages/foundation/format/dates'
import { Button } from '@pages/foundation/kit/button'
import { focusPage } from '@pages/foundation/kit/focus/steady-focus'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useGoTo } from '@pages/workspace/navigation'
import { settingsItemAnchorId } from '@pages/workspace/settings/settings-anchor'
import { settingsPath } from '@pages/workspace/settings/settings-sections'
import { ConnectivityDetails } from './connectivity-details'
import { ConnectivityFace } from './connectivity-face'
import type { Connectivity } from './use-connectivity'

interface ConnectivityPanelProps {
  connectivity: Connectivity
  onClose: () => void
  onRestorePrevious: () => void
}

/** The contents of the connectivity popover. */
export function ConnectivityPanel({
  connectivity,
  onClose,
  onRestorePrevious,
}: ConnectivityPanelProps) {
  const { t } = useTranslation()
  const { state, title, detail, sync, restore } = connectivity
  // Without an action there is no main button. Otherwise the value picks both the handler, 'load'
  // or choosing, and the button's text key.
  const action = connectivityAction(state, sync)
  const { load, isPending: isLoading } = useLoadPreparedChanges()
  const choose = useOpenSyncChooseDialog()
  const { available, busy, label, syncNow } = useSyncNow()
  const goTo = useGoTo()
  // The order matters: `onClose` runs first, so the popover is already on its way out when a
  // dialog or another page takes over. In the parent, `onClose` also marks the restore as seen.
  // The outer call only builds the handler; nothing runs until the click.
  const closeAnd = (act: () => unknown) => () => {
    onClose()
    act()
  }
  // Navigation is started but not awaited, so `focusPage` is called right away. Without a hash the
  // section is opened with no particular item as the target.
  const openSettings = (hash?: string) => {
    void goTo(settingsPath('backups-sync'), { hash })
    focusPage()
  }
  // Used in place of the direct undo when `restore.hasNewer` is set: the button then names the
  // date of the replaced version and leads to the backup settings, where the writer can choose.
  // Otherwise it asks to restore the previous version at once.
  const showBackups = () => openSettings(settingsItemAnchorId('backups'))
  return (
    <>
      <header className="flex gap-3">
        <span className="grid size-9 flex-none place-items-center rounded-md bg-muted text-muted-foreground">
          <ConnectivityFace state={state} surface="muted" size={24} />
        </span>
        <div className="min-w-0 wrap-anywhere">
          <h2 className="font-semibold">{title}</h2>
          <p className="text-muted-foreground">{detail}</p>
        </div>
      </header>
      {action && (
        <Button disabled={isLoading} onClick={closeAnd(action === 'load' ? load : choose)}>
          {t(`footer.sync.action.${action}`)}
        </Button>
      )}
      {restore && (
        <div className="grid grid-cols-1 gap-2">
          {state !== 'sync-restored' && <p>{describeInstalledRestore(t, restore)}</p>}
          <Button
            variant="outline"
            onClick={closeAnd(restore.hasNewer ? showBackups : onRestorePrevious)}
          >
            {restore.hasNewer
              ? t('footer.sync.restorePrevious.show', { date: formatDateTime(restore.replacedAt) })
              : t('footer.sync.restorePrevious.action')}
          </Button>
        </div>
      )}
      <ConnectivityDetails connectivity={connectivity} />
      <footer className="flex gap-2 *:flex-1">
        {available && (
          <Button
            variant="secondary"
            size="sm"
            disabled={busy}
            focusableWhenDisabled
            onClick={syncNow}
          >
            {label}
          </Button>
        )}
        <Button variant="secondary" size="sm" onClick={closeAnd(() => openSettings())}>
          {t(sync ? 'footer.sync.settings' : 'footer.sync.setUp')}
        </Button>
      </footer>
    </>
  )
}
