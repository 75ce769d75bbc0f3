/*
 * Explains why the workspace did not open and gathers the ways on: restart, update, restore a
 * backup, restore from a folder, begin anew, or save the debug logs. The entry from the parent
 * carries the folder restore, its busy state and its error, whereas restart, update and log export
 * each keep a mutation of their own and show their failure near their button. Whether the backup
 * list is open is held here and passed down to the chooser.
 */
import { useLostWorkspace } from '@pages/foundation/data/backups/backups'
import { useExportDebugLogs } from '@pages/foundation/data/debug/debug'
import { useUpdateStatus } from '@pages/foundation/data/updates/updates'
import { restartApp } from '@pages/foundation/data/workspace/workspace-location'
import { Button } from '@pages/foundation/kit/button'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { UpdateStatus } from '@shared/updates/update-status'
import { useMutation } from '@tanstack/react-query'
import { useState } from 'react'
import { RecoveryBackupChooser } from './recovery-backup-chooser'
import { SetupAlert, scrollIntoWindow } from './setup-alert'
import type { StartupRecovery } from './use-startup-recovery'
import type { WorkspaceEntry } from './use-workspace-entry'

type RecoveryPageProps = StartupRecovery & {
  readonly entry: Pick<WorkspaceEntry, 'isBusy' | 'restore' | 'restoreError'>
  readonly onNewWorkspace: () => void
}

/** Shown instead of the welcome page if the workspace can't be opened: explains why, and offers ways to restore it. */
export function RecoveryPage({ message, reason, entry, onNewWorkspace }: RecoveryPageProps) {
  const { t } = useTranslation()
  // A successful call keeps the button disabled, so a restart already accepted can't be asked for
  // twice; an error enables it again for another try.
  const restart = useMutation({ mutationFn: restartApp })
  // Nothing sets this back to false. Once the list is open, the restart button drops to the
  // outline style, so that it no longer competes with the restore button in the list.
  const [isChoosing, setChoosing] = useState(false)
  // A reason is shown as it comes, untranslated; only null or undefined falls back to the standard
  // text. The folder restore is wrapped in an arrow function so that the click event is not passed
  // on as the folder.
  return (
    <>
      <h1 className="setup-title mt-5">{t(message)}</h1>
      <div className="mt-3 mb-6 grid gap-2 text-center text-base text-pretty wrap-anywhere text-muted-foreground select-text">
        <p>{reason ?? t('setup.recovery.savedIsSafe')}</p>
        <LostWorkspace />
      </div>
      <Button
        size="lg"
        variant={isChoosing ? 'outline' : 'default'}
        autoFocus
        disabled={restart.isPending || restart.isSuccess}
        onClick={() => restart.mutate()}
      >
        {t('setup.recovery.startAgain')}
      </Button>
      {restart.error && <SetupAlert>{restart.error.message}</SetupAlert>}
      <UpdateOffer />
      <RecoveryBackupChooser
        entry={entry}
        isExpanded={isChoosing}
        onExpand={() => setChoosing(true)}
      />
      <div className="mt-auto grid pt-6">
        <Button
          variant="ghost"
          focusableWhenDisabled
          disabled={entry.isBusy}
          onClick={() => entry.restore()}
        >
          {t('setup.welcome.restore')}
        </Button>
        <Button variant="ghost" disabled={entry.isBusy} onClick={onNewWorkspace}>
          {t('setup.recovery.newWorkspace')}
        </Button>
        <SaveCrashDetails />
      </div>
      {entry.restoreError && <SetupAlert>{entry.restoreError}</SetupAlert>}
    </>
  )
}

/** A workspace that a newer version has used needs that version, and no other page can be reached from here. */
function UpdateOffer() {
  const { t } = useTranslation()
  const { data: status } = useUpdateStatus()
  if (!status) return null
  const { updateAvailable, failedVersion } = status
  // An offered update takes precedence over the failed one. If A failed and A is offered again,
  // the notice and the button both appear; if B is offered after A failed, only the button; with
  // nothing offered, only the notice about A.
  const version = updateAvailable?.version ?? failedVersion
  return (
    <>
      {version && version === failedVersion && (
        <p className="mt-4 text-center text-muted-foreground">
          {t('updates.state.failed.title', { version })}
        </p>
      )}
      {updateAvailable && <UpdateButton {...status} />}
    </>
  )
}

function UpdateButton({ isDownloading, isDownloaded }: UpdateStatus) {
  const { t } = useTranslation()
  const update = useMutation({
    // One button serves both steps: the first press downloads, and once the status reports the
    // download as done, the next press installs.
    mutationFn: () => (isDownloaded ? window.api.installUpdate() : window.api.downloadUpdate()),
  })
  return (
    <>
      <Button
        size="lg"
        variant="outline"
        className="mt-2"
        disabled={update.isPending || isDownloading}
        onClick={() => update.mutate()}
      >
        {t(isDownloading ? 'common.shared.downloading' : updateActionText(isDownloaded))}
      </Button>
      {update.error && <SetupAlert>{update.error.message}</SetupAlert>}
    </>
  )
}

const updateActionText = (isDownloaded: boolean) =>
  isDownloaded ? 'updates.download.installUpdate' : 'updates.download.downloadUpdate'

function LostWorkspace() {
  const { t } = useTranslation()
  const { data: folder } = useLostWorkspace()
  return folder && <p>{t('setup.recovery.lostWorkspace', { folder })}</p>
}

function SaveCrashDetails() {
  const { t } = useTranslation()
  const { mutate: exportLogs, data: path, error, isPending } = useExportDebugLogs()
  // scrollIntoWindow is one function for the whole module, so React calls it when a message
  // appears and not on each later render; an inline arrow function would scroll again every time.
  return (
    <>
      <Button variant="ghost" disabled={isPending} onClick={() => exportLogs('all')}>
        {t('setup.recovery.saveCrashDetails')}
      </Button>
      <p role="status" className="text-center wrap-anywhere text-muted-foreground select-text">
        {error && (
          <span ref={scrollIntoWindow}>
            {t('setup.recovery.diagnosticsFailed', { reason: error.message })}
          </span>
        )}
        {path && (
          <span ref={scrollIntoWindow}>{t('setup.recovery.diagnosticsSaved', { path })}</span>
        )}
      </p>
    </>
  )
}
