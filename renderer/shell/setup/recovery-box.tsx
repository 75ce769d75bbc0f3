/*
 * Shows a translated message about a failed start and, below it, a way to save the debug logs.
 * Everything depends on the message: while it is loading, absent or failed to load, the box
 * renders nothing and none of its parts mount, so their hooks do not run either.
 */
import { useLostWorkspace } from '@pages/foundation/data/backups/backups'
import { useExportDebugLogs } from '@pages/foundation/data/debug/debug'
import { workspaceKeys } from '@pages/foundation/data/workspace/workspace-keys'
import { Button } from '@pages/foundation/kit/button'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useQuery } from '@tanstack/react-query'
import { RecoveryBackupChooser } from './recovery-backup-chooser'

/**
 * With retry off, one failed call settles the query at once instead of after the library's usual
 * repeated attempts.
 */
const useStartupRecoveryMessage = () =>
  useQuery({
    queryKey: workspaceKeys.startupRecoveryMessage(),
    queryFn: () => window.api.getStartupRecoveryMessage(),
    retry: false,
  })

/** Says what went wrong when this window had to take the place of the workspace. */
export function RecoveryBox() {
  const { t } = useTranslation()
  const { data: message } = useStartupRecoveryMessage()
  // The message is a translation key, not a finished sentence, so it has to exist in the texts.
  if (!message) return null
  return (
    <div className="mx-10 mt-6 grid gap-3 rounded-lg bg-muted px-5 py-4">
      <p className="text-base text-pretty">{t(message)}</p>
      <LostWorkspace />
      <RecoveryBackupChooser />
      <SaveCrashDetails />
    </div>
  )
}

function LostWorkspace() {
  const { t } = useTranslation()
  const { data: lost } = useLostWorkspace()
  if (!lost) return null
  const { dataFolder: folder, copyFolder } = lost
  return (
    <div className="grid gap-2 text-pretty wrap-anywhere text-muted-foreground select-text">
      <p>{t('setup.recovery.lostWorkspace', { folder })}</p>
      {copyFolder && <p>{t('setup.recovery.lostWorkspaceCopies', { copyFolder })}</p>}
    </div>
  )
}

function SaveCrashDetails() {
  const { t } = useTranslation()
  const { mutate: exportLogs, data: path, isError, isPending } = useExportDebugLogs()
  // The status paragraph stays mounted while empty, so that screen readers announce the text once
  // it is filled in. A result without a path shows neither text.
  return (
    <div className="flex items-center gap-3">
      <Button variant="outline" size="sm" disabled={isPending} onClick={() => exportLogs('all')}>
        {t('setup.recovery.saveCrashDetails')}
      </Button>
      <p role="status" className="wrap-anywhere select-text text-muted-foreground">
        {isError && t('setup.recovery.diagnosticsFailed')}
        {path && t('setup.recovery.diagnosticsSaved', { path })}
      </p>
    </div>
  )
}
