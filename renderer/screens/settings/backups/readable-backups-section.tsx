/*
 * Lets the writer turn on readable copies for the open project and reveals the rest step by step.
 * The section first needs an open project, then `ProjectCopies` loads its status and shows the
 * main switch. Once that is on, the folder card appears, and with a folder chosen the formats
 * follow. All changes go through one `request`, whose pending state disables the controls
 * together.
 */
import FileDownloadIcon from '@hugeicons/core-free-icons/FileDownloadIcon'
import {
  type ReadableBackupRequest,
  useReadableBackupRequest,
  useReadableBackupStatus,
} from '@pages/foundation/data/backups/readable-backups'
import { Switch } from '@pages/foundation/kit/fields/switch'
import { attempt } from '@pages/foundation/kit/popups/report-failure'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useOpenProjectId } from '@pages/workspace/open-project'
import { settingsItemAnchorId } from '@pages/workspace/settings/settings-anchor'
import { SettingsSection } from '@pages/workspace/settings/settings-section'
import { SettingsCard } from '../frame/settings-card'
import { SettingsIcon } from '../frame/settings-icon'
import { InlineActionButton } from '../status/inline-action-button'
import { SettingsNotice } from '../status/settings-notice'
import { ReadableFolderCard, ReadableFormatCards } from './readable-backup-cards'

/** The open project's texts as Markdown and Word files in a folder of the writer's choice. */
export function ReadableBackupsSettingsSection() {
  const { t } = useTranslation()
  const projectId = useOpenProjectId()
  return (
    <SettingsSection
      id={settingsItemAnchorId('readable-backups')}
      title={t('common.readableBackups')}
    >
      {projectId ? (
        <ProjectCopies projectId={projectId} />
      ) : (
        <p className="py-2 text-base text-muted-foreground">{t('readableBackups.noProject')}</p>
      )}
    </SettingsSection>
  )
}

/**
 * A component of its own, because hooks can't be called conditionally: this way the status is
 * asked for only when there is a project id.
 */
function ProjectCopies({ projectId }: { readonly projectId: number }) {
  const { t } = useTranslation()
  // The status is undefined until it has loaded. Until then the main switch shows off and is
  // disabled, and the cards that need a status are left out.
  const {
    data: status,
    isError,
    refetch,
  } = useReadableBackupStatus(projectId, { followsProgress: true })
  const { mutateAsync, isPending: isBusy } = useReadableBackupRequest(projectId)
  // `attempt` gives the cards the boolean they wait for and carries the text for a failed action,
  // so they need no error handling themselves.
  const request = (what: ReadableBackupRequest) =>
    attempt(() => mutateAsync(what), t('readableBackups.toasts.actionFailed'))
  // Comparing `enabled` with false keeps the text for the disabled state away while the status is
  // still unknown. The delay is told in whole seconds, so 2500 ms reads as 3 and anything below
  // 500 ms as 0. After a failed load the notice stands above whatever status is still there, and
  // its button loads again.
  return (
    <>
      {isError && (
        <SettingsNotice role="alert" label={t('readableBackups.statusLoadFailed')}>
          <InlineActionButton onClick={() => refetch()}>{t('common.retry')}</InlineActionButton>
        </SettingsNotice>
      )}
      <SettingsCard
        icon={<SettingsIcon icon={FileDownloadIcon} />}
        title={t('readableBackups.readable.enable')}
        control={
          <Switch
            data-testid="readable-backup-enabled"
            aria-label={t('readableBackups.readable.enable')}
            checked={status?.enabled ?? false}
            disabled={isBusy || !status}
            onCheckedChange={enabled => request({ enabled })}
          />
        }
      >
        <p>{t('readableBackups.readable.description')}</p>
        {status?.enabled === false && (
          <p data-testid="readable-backup-collapsed">{t('readableBackups.readable.disabled')}</p>
        )}
        {status?.enabled && (
          <p>
            {t('readableBackups.readable.implications', {
              seconds: Math.round(status.debounceMs / 1000),
            })}{' '}
            {t('readableBackups.readable.detail')}
          </p>
        )}
      </SettingsCard>
      {status?.enabled && <ReadableFolderCard status={status} isBusy={isBusy} request={request} />}
      {status?.enabled && status.destinationPath && (
        <ReadableFormatCards status={status} isBusy={isBusy} request={request} />
      )}
    </>
  )
}
