/*
 * Shows the workspace's path with controls to reveal, move or rename it or to open another. Moving
 * and opening another both begin with the same folder picker and differ in what happens to the
 * picked folder: a move is checked and then confirmed in a dialog, a switch starts at once. One
 * state value decides which dialog is open, and the path itself comes from the parent.
 */
import Folder01Icon from '@hugeicons/core-free-icons/Folder01Icon'
import MoreHorizontalIcon from '@hugeicons/core-free-icons/MoreHorizontalIcon'
import {
  useChooseDestination,
  useSwitchWorkspace,
} from '@pages/foundation/data/workspace/workspace-location'
import { Button } from '@pages/foundation/kit/button'
import { Skeleton } from '@pages/foundation/kit/loading/skeleton'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuTrigger,
} from '@pages/foundation/kit/menus/dropdown-menu'
import { reportFailure } from '@pages/foundation/kit/popups/report-failure'
import { toast } from '@pages/foundation/kit/popups/toast'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useState } from 'react'
import { SettingsCard } from '../frame/settings-card'
import { SettingsIcon } from '../frame/settings-icon'
import { ShowFolderButton } from '../status/show-folder-button'
import { MoveWorkspaceDialog } from './move-workspace-dialog'
import { RenameWorkspaceDialog } from './rename-workspace-dialog'
import { joinPath, lastPathComponent } from './workspace-paths'

/** Where the workspace lies, and the ways to move it, rename it or open another. */
export function WorkspaceLocationRow({ workspacePath }: { workspacePath: string }) {
  const { t } = useTranslation()
  // A single value for both dialogs, so they can't be open together; null means neither.
  const [dialog, setDialog] = useState<'move' | 'rename' | null>(null)
  const [destinationParent, setDestinationParent] = useState('')
  const picker = useChooseDestination()
  const switching = useSwitchWorkspace()
  // An empty path means it is not loaded yet. The controls also stay disabled while a picker or a
  // switch is pending, so a second one can't be started from here.
  const isBusy = !workspacePath || switching.isPending || picker.isPending

  // Asks for a folder and hands it to `onPicked`. An empty result ends the action without a
  // message; only a failure is reported.
  const pickFolder = (onPicked: (folder: string) => void) =>
    picker.mutate(undefined, {
      onSuccess: folder => folder && onPicked(folder),
      onError: reportFailure,
    })
  // The picked folder is the new parent, and the workspace keeps its own name. For
  // '/home/a/Novel', picking '/home/a' joins to the same path and is refused, while picking
  // '/home/b' gives '/home/b/Novel' and opens the dialog.
  const confirmMove = (parent: string) => {
    const isThere = joinPath(parent, lastPathComponent(workspacePath)) === workspacePath
    if (isThere) return void toast.error(t('workspaceLocation.errors.sameFolder'))
    // Set together with `dialog`, so the move dialog opens with the destination just picked.
    // Closing leaves the value in place.
    setDestinationParent(parent)
    setDialog('move')
  }
  // The catch hangs on the promise, so it still runs if this row unmounts during the switch, which
  // callbacks passed to `mutate` would not.
  const switchTo = (folder: string) =>
    switching
      .mutateAsync(folder)
      .catch(({ message }: Error) =>
        toast.error(t('workspaceLocation.errors.changeDir', { message })),
      )
  const show = () =>
    window.api
      .openWorkspaceInFiles()
      .catch(() => toast.error(t('workspaceLocation.errors.openInFiles')))

  const controls = (
    <div className="flex gap-2">
      <ShowFolderButton data-testid="workspace-show-folder" disabled={isBusy} onClick={show} />
      <Button
        variant="outline"
        data-testid="workspace-route-browse-button"
        disabled={isBusy}
        onClick={() => pickFolder(confirmMove)}
      >
        {t('common.shared.changeFolder')}
      </Button>
      <LocationMenu
        disabled={isBusy}
        onRename={() => setDialog('rename')}
        onOpenAnother={() => pickFolder(switchTo)}
      />
    </div>
  )
  const shared = { workspacePath, onClose: () => setDialog(null) }
  // The rename dialog is keyed by the path, so a new path mounts a fresh dialog and drops any
  // state held for the old name.
  return (
    <SettingsCard
      icon={<SettingsIcon icon={Folder01Icon} />}
      title={t('workspaceLocation.currentDataLocation')}
      control={controls}
    >
      <div data-testid="workspace-folder-path" className="wrap-anywhere">
        {workspacePath || <Skeleton className="h-5 w-64" />}
      </div>
      <MoveWorkspaceDialog
        {...shared}
        open={dialog === 'move'}
        destinationParent={destinationParent}
      />
      <RenameWorkspaceDialog key={workspacePath} {...shared} open={dialog === 'rename'} />
    </SettingsCard>
  )
}

interface LocationMenuProps {
  disabled: boolean
  onRename: () => void
  onOpenAnother: () => void
}

/**
 * Holds no state: both items report to the row, which owns the dialogs and the picker, so these
 * don't depend on the menu content staying mounted.
 */
function LocationMenu({ disabled, onRename, onOpenAnother }: LocationMenuProps) {
  const { t } = useTranslation()
  return (
    <DropdownMenu>
      <DropdownMenuTrigger
        data-testid="workspace-folder-menu"
        disabled={disabled}
        render={<Button variant="icon" tooltip={t('common.shared.moreActions')} />}
      >
        <SettingsIcon icon={MoreHorizontalIcon} />
      </DropdownMenuTrigger>
      <DropdownMenuContent align="end">
        <DropdownMenuItem data-testid="workspace-route-rename-button" onClick={onRename}>
          {t('workspaceLocation.renameMenu')}
        </DropdownMenuItem>
        <DropdownMenuItem data-testid="workspace-route-change-dir-button" onClick={onOpenAnother}>
          {t('workspaceLocation.openAnother')}
        </DropdownMenuItem>
      </DropdownMenuContent>
    </DropdownMenu>
  )
}
