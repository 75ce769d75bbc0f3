/*
 * Shows the folder shared by sync and the backup copies, and lets the user choose, change or open
 * it. The card sorts the settings query into three cases: failed to load, no folder chosen, or a
 * chosen folder. Only the last shows the heading and the note, which turns into a notice with at
 * most one action when something needs attention. Choosing and copying share one busy flag, so
 * neither can be started here while the other runs.
 */
import CloudIcon from '@hugeicons/core-free-icons/CloudIcon'
import Folder01Icon from '@hugeicons/core-free-icons/Folder01Icon'
import { useCopyFolderActions } from '@pages/features/backups/use-copy-folder-actions'
import {
  type BackupCopySettings,
  useBackupCopySettings,
  useCarriedAnotherWay,
  useChooseSyncFolder,
} from '@pages/foundation/data/backups/backup-copies'
import { useSyncStatus } from '@pages/foundation/data/sync/sync-status'
import { Button } from '@pages/foundation/kit/button'
import { toast } from '@pages/foundation/kit/popups/toast'
import { Tooltip, TooltipContent, TooltipTrigger } from '@pages/foundation/kit/popups/tooltip'
import { useTranslation } from '@pages/foundation/texts/translate'
import { SettingsCard } from '../frame/settings-card'
import { SettingsIcon } from '../frame/settings-icon'
import { InlineActionButton } from '../status/inline-action-button'
import { SettingsNotice } from '../status/settings-notice'
import { ShowFolderButton } from '../status/show-folder-button'
import { lastPathComponent } from '../storage/workspace-paths'
import { COPY_FOLDER_PROBLEM_TEXTS, syncFolderNote } from './sync-setting-texts'

/** The one folder outside the workspace that serves both sync and the backup copies. */
export function SyncFolderCard() {
  const { t } = useTranslation()
  const { data: settings, isError, refetch } = useBackupCopySettings()
  const choosing = useChooseSyncFolder()
  const { copyNow, isCopying, showFolder, isShowing } = useCopyFolderActions()
  // Nothing is drawn during the first load. An error goes on, so that the notice with its retry
  // button can appear.
  if (!settings && !isError) return null

  // The default folder counts as none chosen. An error also gives null, even if earlier settings
  // are still at hand, so the notice never stands beside old folder details.
  const chosen = !isError && settings && !settings.isDefaultFolder ? settings : null
  const isBusy = choosing.isPending || isCopying
  // Two kinds of failure: a folder that was turned down arrives as a normal result with a reason,
  // which picks the text, while a rejected promise gets the general message. Other results pass
  // without a toast.
  const choose = () =>
    choosing.mutateAsync().then(
      result =>
        result.status === 'rejected' && toast.error(t(COPY_FOLDER_PROBLEM_TEXTS[result.reason])),
      () => toast.error(t('updates.backups.copyFolder.failed')),
    )
  const controls = (
    <div className="flex gap-2">
      {chosen && (
        <ShowFolderButton
          data-testid="sync-show-folder"
          disabled={isShowing}
          onClick={showFolder}
        />
      )}
      <Button variant="outline" data-testid="choose-sync-folder" disabled={isBusy} onClick={choose}>
        {t(chosen ? 'common.shared.changeFolder' : 'common.shared.chooseFolder')}
      </Button>
    </div>
  )
  // The cloud icon needs only some `cloudProvider`, 'other' included, whereas the heading names
  // the provider only if it is a specific one.
  return (
    <SettingsCard
      testId="sync-folder"
      icon={<SettingsIcon icon={chosen?.cloudProvider ? CloudIcon : Folder01Icon} />}
      control={controls}
    >
      {isError && (
        <SettingsNotice label={t('updates.backups.folder.loadFailed')}>
          <InlineActionButton onClick={() => refetch()}>{t('common.retry')}</InlineActionButton>
        </SettingsNotice>
      )}
      {!isError && !chosen && (
        <>
          <h3 data-testid="sync-folder-none" className="font-serif text-foreground">
            {t('updates.backups.folder.none')}
          </h3>
          <p>{t('updates.backups.folder.noneDescription')}</p>
        </>
      )}
      {chosen && (
        <>
          <SyncFolderHeading settings={chosen} />
          <SyncFolderNote settings={chosen} isBusy={isBusy} onCopyNow={copyNow} />
        </>
      )}
    </SettingsCard>
  )
}

function SyncFolderHeading({
  settings: { folder, cloudProvider },
}: {
  settings: BackupCopySettings
}) {
  const { t } = useTranslation()
  // '/home/a/Notes' gives 'Notes'. A root such as '/' has no last component, so the whole path is
  // shown instead.
  const name = lastPathComponent(folder ?? '') || folder
  const isNamed = cloudProvider && cloudProvider !== 'other'
  // The provider's name is put before the folder's unless both are equal, which would show the
  // same word twice.
  const cloud = isNamed && t(`cloudSyncFolder.providers.${cloudProvider}`)
  return (
    <h3 data-testid="sync-folder-path" className="font-serif text-foreground wrap-anywhere">
      <Tooltip>
        <TooltipTrigger render={<span />}>
          {cloud && cloud !== name ? `${cloud} › ${name}` : name}
        </TooltipTrigger>
        <TooltipContent className="wrap-anywhere">{folder}</TooltipContent>
      </Tooltip>
    </h3>
  )
}

interface SyncFolderNoteProps {
  settings: BackupCopySettings
  isBusy: boolean
  onCopyNow: () => void
}

function SyncFolderNote({ settings, isBusy, onCopyNow }: SyncFolderNoteProps) {
  const { t } = useTranslation()
  // The mark belongs to this folder: `isCarried` goes into the choice of the note below, and
  // `markCarried` is what the dismiss button calls.
  const { isCarried, markCarried } = useCarriedAnotherWay(settings.folder)
  const note = syncFolderNote(t, settings, useSyncStatus(), isCarried)
  // No note means nothing to report, so the plain explanation stands in its place.
  if (!note) return <p>{t('updates.backups.folder.usedByEveryWorkspace')}</p>
  // Depends on the settings' problem, while `dismiss` depends on the note's kind. If both apply,
  // `copyNow || dismiss` shows only the copy button.
  const copyNow = settings.problem === 'folder-unavailable' && (
    <InlineActionButton data-testid="copy-backups-now" disabled={isBusy} onClick={onCopyNow}>
      {t('updates.backups.copyFolder.copyNow')}
    </InlineActionButton>
  )
  const dismiss = note.kind === 'not-carried' && (
    <InlineActionButton data-testid="sync-folder-carried-another-way" onClick={markCarried}>
      {t('updates.backups.copyFolder.syncedAnotherWay')}
    </InlineActionButton>
  )
  return (
    <div className="mt-2">
      <SettingsNotice
        label={note.text}
        data-testid="sync-folder-status"
        data-problem={note.kind === 'unreachable' ? 'folder-unavailable' : undefined}
      >
        {copyNow || dismiss}
      </SettingsNotice>
    </div>
  )
}
