/*
 * Holds the questions that sync may put to the user: which workspace to join, whether to open a
 * shared one, and what to do with a workspace found in another folder. The first two share one
 * list and differ in their texts, their mutation and the results they treat as failures. Each
 * question sends its answer through a mutation, disables its buttons while that is pending, and
 * shows nothing itself on success.
 */
import {
  useChooseSyncWorkspace,
  useOpenSharedWorkspace,
  useResolveSyncWorkspaceCopy,
} from '@pages/foundation/data/sync/sync-settings'
import { formatDateTime } from '@pages/foundation/format/dates'
import { Button } from '@pages/foundation/kit/button'
import { toast } from '@pages/foundation/kit/popups/toast'
import { unsavedTextMessage } from '@pages/foundation/saves/unsaved-text-message'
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
  // Also called from `onSuccess`: a call that went through but returned something other than
  // 'saved' counts as a failure too.
  const onError = () => toast.error(t('updates.backups.sync.chooseWorkspaceFailed'))
  return (
    <div data-testid="sync-workspace-chooser">
      <p>{t('updates.backups.sync.chooseWorkspace')}</p>
      <WorkspaceList
        workspaces={workspaces}
        label={t('updates.backups.sync.useWorkspace')}
        nameAction={projects => t('updates.backups.sync.useWorkspaceNamed', { projects })}
        isBusy={isPending}
        onSelect={uuid =>
          mutate(uuid, { onSuccess: result => result === 'saved' || onError(), onError })
        }
      />
    </div>
  )
}

/** For a computer on which something was begun before it could join the others. */
export function OtherWorkspaces({ workspaces }: { workspaces: readonly WorkspaceToJoin[] }) {
  const { t } = useTranslation()
  const { mutate, isPending } = useOpenSharedWorkspace()
  const onError = () => toast.error(t('updates.backups.sync.openSharedFailed'))
  return (
    <div data-testid="sync-other-workspaces">
      <p>{t('updates.backups.sync.otherWorkspace')}</p>
      <WorkspaceList
        workspaces={workspaces}
        label={t('updates.backups.sync.openShared')}
        nameAction={projects => t('updates.backups.sync.openSharedNamed', { projects })}
        isBusy={isPending}
        onSelect={uuid =>
          mutate(uuid, {
            // Of the returned results only 'editor-saves-pending' is reported, with its own
            // message about unsaved text; a thrown error gets the general one.
            onSuccess: result => {
              if (result === 'editor-saves-pending') toast.error(unsavedTextMessage())
            },
            onError,
          })
        }
      />
    </div>
  )
}

interface WorkspaceListProps {
  workspaces: readonly WorkspaceToJoin[]
  label: string
  /**
   * Builds the accessible name of a row's button. The visible `label` is the same in each row, so
   * the projects tell the buttons apart.
   */
  nameAction: (projects: string) => string
  isBusy: boolean
  onSelect: (uuid: string) => void
}

/**
 * Leaves the mutation to its caller and only reports the picked uuid. One `isBusy` disables the
 * buttons of all rows, so a second workspace can't be picked while the first is being handled.
 */
function WorkspaceList({ workspaces, label, nameAction, isBusy, onSelect }: WorkspaceListProps) {
  const { t } = useTranslation()
  return (
    <ul>
      {workspaces.map(workspace => {
        const { uuid, device, createdAt } = workspace
        // Used as the row's title and in the button's accessible name. The uuid serves as key and
        // answer, so two workspaces with equal names don't get mixed up.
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
              aria-label={nameAction(projects)}
              disabled={isBusy}
              onClick={() => onSelect(uuid)}
            >
              {label}
            </Button>
          </SyncListRow>
        )
      })}
    </ul>
  )
}

/** Whether a workspace that turned up in another folder was moved or copied. */
export function WorkspaceCopyQuestion({ copy }: { copy: WorkspaceCopy }) {
  const { t } = useTranslation()
  // `syncedFrom` is a full path: its last component stands as the title, with the whole path
  // below, cut off if long and complete in the tooltip. `originalRemains` only selects the
  // sentence that follows; the choices are the same either way.
  const { syncedFrom, originalRemains } = copy
  const { mutate, isPending } = useResolveSyncWorkspaceCopy()
  const onError = () => toast.error(t('updates.backups.sync.copy.failed'))
  // The rows come from the shared list of choices, and the choice itself is part of the text keys.
  // A new choice therefore needs a title, a detail and an action text.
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
