import {
  useChooseSyncWorkspace,
  useResolveSyncWorkspaceCopy,
} from '@pages/foundation/data/sync/sync-settings'
import { formatDateTime } from '@pages/foundation/format/dates'
import { Button } from '@pages/foundation/kit/button'
import { toast } from '@pages/foundation/kit/toast'
import { useTranslation } from '@pages/foundation/texts/translate'
import {
  SYNC_WORKSPACE_COPY_CHOICES,
  type WorkspaceCopy,
  type WorkspaceToJoin,
} from '@shared/sync/sync-status'
import { lastPathComponent } from '../storage/workspace-paths'
import { SyncListRow } from './sync-list-row'
import { nameWorkspace } from './sync-setting-texts'

/** Which of the workspaces in the sync folder a new computer joins. */
export function SyncWorkspaceChooser({ workspaces }: { workspaces: readonly WorkspaceToJoin[] }) {
  const { t } = useTranslation()
  const { mutate, isPending } = useChooseSyncWorkspace()
  const onError = () => toast.error(t('updates.backups.sync.chooseWorkspaceFailed'))
  const choose = (uuid: string) =>
    mutate(uuid, { onSuccess: result => result === 'saved' || onError(), onError })
  return (
    <div data-testid="sync-workspace-chooser">
      <p>{t('updates.backups.sync.chooseWorkspace')}</p>
      <ul>
        {workspaces.map(workspace => {
          const { uuid, device, createdAt } = workspace
          const projects = nameWorkspace(t, workspace)
          const date = formatDateTime(createdAt)
          return (
            <SyncListRow
              key={uuid}
              name={projects}
              detail={t('updates.backups.sync.workspaceSavedBy', { device, date })}
            >
              <Button
                variant="outline"
                size="sm"
                aria-label={t('updates.backups.sync.useWorkspaceNamed', { projects })}
                disabled={isPending}
                onClick={() => choose(uuid)}
              >
                {t('updates.backups.sync.useWorkspace')}
              </Button>
            </SyncListRow>
          )
        })}
      </ul>
    </div>
  )
}

/** Whether a workspace that turned up in another folder was moved or copied. */
export function WorkspaceCopyQuestion({ copy }: { copy: WorkspaceCopy }) {
  const { t } = useTranslation()
  const { syncedFrom, originalRemains } = copy
  const { mutate, isPending } = useResolveSyncWorkspaceCopy()
  const onError = () => toast.error(t('updates.backups.sync.copy.failed'))
  return (
    <div data-testid="sync-workspace-copy" className="grid grid-cols-1 gap-2">
      <p>{t('updates.backups.sync.copy.description')}</p>
      <div className="rounded-md bg-muted px-3 py-2">
        <p className="truncate font-semibold">{lastPathComponent(syncedFrom)}</p>
        <p title={syncedFrom} className="truncate text-xs text-muted-foreground">
          {syncedFrom}
        </p>
      </div>
      <p>
        {t(`updates.backups.sync.copy.${originalRemains ? 'originalRemains' : 'originalGone'}`)}
      </p>
      <ul>
        {SYNC_WORKSPACE_COPY_CHOICES.map(choice => (
          <SyncListRow
            key={choice}
            name={t(`updates.backups.sync.copy.${choice}.title`)}
            detail={t(`updates.backups.sync.copy.${choice}.detail`)}
          >
            <Button
              variant="outline"
              size="sm"
              data-testid={`sync-workspace-copy-${choice}`}
              disabled={isPending}
              onClick={() => mutate(choice, { onError })}
            >
              {t(`updates.backups.sync.copy.${choice}.action`)}
            </Button>
          </SyncListRow>
        ))}
      </ul>
    </div>
  )
}
