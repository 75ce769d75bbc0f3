/*
 * Draws the settings card that turns sync on and off, with status and follow-up questions around
 * it. The switch takes its position from the sync status query, not from local state, so it moves
 * only once that status changes. Presses go through a hook that runs one of two mutations and
 * turns refusals into toasts. While sync is on, the status also decides which details appear below
 * the card. While it is off, a cloud provider found for the workspace locks the switch and can
 * bring up a notice with a way out.
 */
import ComputerIcon from '@hugeicons/core-free-icons/ComputerIcon'
import { useBackupCopySettings } from '@pages/foundation/data/backups/backup-copies'
import {
  useSetSyncEnabled,
  useSyncSetupCheck,
  useTurnOnSync,
} from '@pages/foundation/data/sync/sync-settings'
import { useSyncStatus } from '@pages/foundation/data/sync/sync-status'
import { Switch } from '@pages/foundation/kit/fields/switch'
import { toast } from '@pages/foundation/kit/popups/toast'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { SyncStatus } from '@shared/sync/sync-status'
import { SettingsCard } from '../frame/settings-card'
import { SettingsIcon } from '../frame/settings-icon'
import { SyncDevicesList } from './sync-devices-list'
import { OtherWorkspaces, SyncWorkspaceChooser, WorkspaceCopyQuestion } from './sync-questions'
import { COPY_FOLDER_PROBLEM_TEXTS } from './sync-setting-texts'
import { SyncStatusBlock } from './sync-status-block'
import { WorkspaceInCloudNotice } from './workspace-in-cloud'

const DESCRIPTION_ID = 'sync-setting-description'

export function SyncSettingCard() {
  const { t } = useTranslation()
  const status = useSyncStatus()
  // Counts as off until the status has loaded, so the card starts with the off text and no status
  // block.
  const isOn = status?.enabled ?? false
  const { workspaceCloudProvider: provider, syncFolderAfterMove } = useSyncSetupCheck().data ?? {}
  // Compared with false because the value is undefined while the settings load, and that must not
  // pass for a chosen folder.
  const hasFolder = useBackupCopySettings().data?.isDefaultFolder === false
  const { setEnabled, isSwitching } = useSyncSwitch()
  const offDescription = hasFolder ? 'offInFolderDescription' : 'offDescription'
  // A known provider blocks only turning on. Once sync is on, the switch stays usable, so it can
  // still be turned off.
  const control = (
    <Switch
      data-testid="sync-enabled"
      aria-label={t('updates.backups.sync.title')}
      aria-describedby={DESCRIPTION_ID}
      checked={isOn}
      disabled={isSwitching || (!isOn && !!provider)}
      onCheckedChange={setEnabled}
    />
  )
  return (
    <div>
      <SettingsCard
        icon={<SettingsIcon icon={ComputerIcon} />}
        title={t('updates.backups.sync.title')}
        control={control}
      >
        <p id={DESCRIPTION_ID}>
          {t(`updates.backups.sync.${isOn ? 'onInFolderDescription' : offDescription}`)}
        </p>
        {status?.enabled && <SyncStatusBlock status={status} />}
      </SettingsCard>
      <div className="grid grid-cols-1 gap-4 ps-13 pb-4 text-base empty:hidden">
        {status?.enabled && <SyncDetails status={status} />}
        {!isOn && provider && syncFolderAfterMove && (
          <WorkspaceInCloudNotice
            provider={t(`cloudSyncFolder.providers.${provider}`)}
            syncFolder={syncFolderAfterMove}
          />
        )}
      </div>
    </div>
  )
}

/**
 * The chooser needs at least two workspaces, since one leaves nothing to choose. Other workspaces
 * are listed only while there are no devices, so those two lists never show together.
 */
function SyncDetails({ status: { workspaceCopy, pull } }: { status: SyncStatus }) {
  return (
    <>
      {workspaceCopy && <WorkspaceCopyQuestion copy={workspaceCopy} />}
      {pull.workspaces.length > 1 && <SyncWorkspaceChooser workspaces={pull.workspaces} />}
      {pull.devices.length > 0 && <SyncDevicesList devices={pull.devices} />}
      {pull.devices.length === 0 && pull.otherWorkspaces.length > 0 && (
        <OtherWorkspaces workspaces={pull.otherWorkspaces} />
      )}
    </>
  )
}

function useSyncSwitch() {
  const { t } = useTranslation()
  const turningOn = useTurnOnSync()
  const setting = useSetSyncEnabled()
  const onError = () => toast.error(t('updates.backups.sync.failed'))

  // A refusal arrives as a resolved result, not as an error, so it needs its own texts here. A
  // status that matches none of these branches shows no toast.
  const explainRefusal = (result: NonNullable<typeof turningOn.data>) => {
    if (result.status === 'folder-rejected')
      toast.error(t(COPY_FOLDER_PROBLEM_TEXTS[result.reason]))
    if (result.status === 'folder-overlaps-workspace') {
      toast.error(t('updates.backups.sync.folderOverlapsWorkspace'))
    }
    if (result.status === 'workspace-in-cloud-folder') {
      const provider = t(`cloudSyncFolder.providers.${result.provider}`)
      toast.error(t('updates.backups.sync.workspaceInCloud', { provider }))
    }
  }

  // Either mutation locks the switch, so a second press can't start the opposite change midway.
  return {
    isSwitching: turningOn.isPending || setting.isPending,
    // Both branches handle rejection themselves, so a failure ends in a toast and not in an
    // unhandled promise.
    setEnabled: (enabled: boolean) =>
      enabled
        ? turningOn.mutateAsync().then(explainRefusal, onError)
        : setting.mutateAsync(false).catch(onError),
  }
}
