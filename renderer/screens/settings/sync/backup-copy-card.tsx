/*
 * Lets the user switch backup copies on and off and shows how they stand. The card reads the
 * settings and owns the switch; the status below it is mounted only while copies are enabled, and
 * gets the switch's pending state so that its own actions pause meanwhile. What the status offers
 * depends on whether the folder is the default one and whether sync is on.
 */
import Clock04Icon from '@hugeicons/core-free-icons/Clock04Icon'
import { useCopyFolderActions } from '@pages/features/backups/use-copy-folder-actions'
import {
  type BackupCopySettings,
  useBackupCopySettings,
  useResetBackupCopyFolder,
  useSetBackupCopyEnabled,
} from '@pages/foundation/data/backups/backup-copies'
import { useSyncStatus } from '@pages/foundation/data/sync/sync-status'
import { formatDateTime } from '@pages/foundation/format/dates'
import { Switch } from '@pages/foundation/kit/fields/switch'
import { toast } from '@pages/foundation/kit/popups/toast'
import { useTranslation } from '@pages/foundation/texts/translate'
import { SettingsCard } from '../frame/settings-card'
import { SettingsIcon } from '../frame/settings-icon'
import { InlineActionButton } from '../status/inline-action-button'
import { SettingsNotice } from '../status/settings-notice'
import { StatusFactsLine } from '../status/status-facts-line'

/**
 * Ties the switch to its description through `aria-describedby`. The ids are fixed, so the card
 * may appear only once on a page.
 */
const DESCRIPTION_ID = 'local-backup-copy-description'
/**
 * The paragraph with this id is hidden from view, but assistive technology can still read it as
 * the reason why the switch is disabled.
 */
const UNAVAILABLE_ID = 'local-backup-copy-unavailable'

/**
 * Settings that are not loaded get the text for the default folder. The cloud provider matters
 * only for a chosen folder, since the default is tested first.
 */
function descriptionKey(settings: BackupCopySettings | undefined) {
  if (!settings || settings.isDefaultFolder) return 'copyInAppDataDescription'
  return settings.cloudProvider ? 'copyInCloudFolderDescription' : 'copyInFolderDescription'
}

export function BackupCopyCard() {
  const { t } = useTranslation()
  const { data: settings } = useBackupCopySettings()
  const switching = useSetBackupCopyEnabled()
  // False while the settings load as well as when they have no directory; either way the switch is
  // disabled.
  const isAvailable = !!settings?.directory
  // `checked` follows the stored setting and not the click, so a failed change needs no rollback
  // here, only the toast.
  const control = (
    <Switch
      data-testid="local-backup-copy-enabled"
      aria-label={t('updates.backups.copyTitle')}
      aria-describedby={isAvailable ? DESCRIPTION_ID : `${DESCRIPTION_ID} ${UNAVAILABLE_ID}`}
      checked={settings?.enabled ?? false}
      disabled={!isAvailable || switching.isPending}
      onCheckedChange={enabled =>
        switching
          .mutateAsync(enabled)
          .catch(() => toast.error(t('updates.backups.localCopyFailed')))
      }
    />
  )
  return (
    <SettingsCard
      icon={<SettingsIcon icon={Clock04Icon} />}
      title={t('updates.backups.copyTitle')}
      control={control}
    >
      <p id={DESCRIPTION_ID} data-testid="backup-copy-folder">
        {t(`updates.backups.${descriptionKey(settings)}`)}
      </p>
      {!isAvailable && (
        <p id={UNAVAILABLE_ID} hidden>
          {t('updates.backups.copyUnavailable')}
        </p>
      )}
      {settings?.enabled && <CopyStatus settings={settings} isSwitching={switching.isPending} />}
    </SettingsCard>
  )
}

function CopyStatus({
  settings,
  isSwitching,
}: {
  settings: BackupCopySettings
  isSwitching: boolean
}) {
  const { t } = useTranslation()
  const { problem, newestCopyAt, isDefaultFolder } = settings
  const isSyncOn = useSyncStatus(status => status.enabled)
  const resetting = useResetBackupCopyFolder()
  const { copyNow, isCopying, showFolder, isShowing } = useCopyFolderActions()
  // Switching, resetting and copying block one another's buttons here. Showing the folder has its
  // own flag, as it can go on beside them.
  const isBusy = isSwitching || resetting.isPending || isCopying
  const show = {
    id: 'show',
    label: t('common.shared.showFolder'),
    disabled: isShowing,
    onClick: showFolder,
  }
  const reset = {
    id: 'use-default',
    label: t('updates.backups.copyFolder.useDefault'),
    disabled: isBusy,
    onClick: () =>
      resetting.mutateAsync().catch(() => toast.error(t('updates.backups.copyFolder.failed'))),
  }
  // Sync runs through the chosen folder.
  const resetActions = isSyncOn ? [] : [reset]
  // The default folder offers "show"; a chosen one offers the reset, or nothing while sync is on.
  // Only the 'copy-behind' problem gets a notice here.
  return (
    <div className="mt-1 grid gap-2 empty:hidden">
      {problem === 'copy-behind' && (
        <SettingsNotice
          label={t('updates.backups.copyFolder.copyBehind')}
          data-testid="backup-copy-folder-status"
          data-problem={problem}
        >
          <InlineActionButton data-testid="copy-backups-now" disabled={isBusy} onClick={copyNow}>
            {t('updates.backups.copyFolder.copyNow')}
          </InlineActionButton>
        </SettingsNotice>
      )}
      <StatusFactsLine
        facts={
          newestCopyAt
            ? [t('updates.backups.newestCopy', { date: formatDateTime(newestCopyAt) })]
            : []
        }
        actions={isDefaultFolder ? [show] : resetActions}
      />
    </div>
  )
}
