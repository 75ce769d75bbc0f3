/*
 * Offers a new segment or a new folder behind a small plus button. Each entry calls the caller's
 * callback directly, and the open state isn't passed in, unlike that of the row's actions menu.
 */
import FolderAddIcon from '@hugeicons/core-free-icons/FolderAddIcon'
import NoteAddIcon from '@hugeicons/core-free-icons/NoteAddIcon'
import PlusSignIcon from '@hugeicons/core-free-icons/PlusSignIcon'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
} from '@pages/foundation/kit/menus/dropdown-menu'
import { useTranslation } from '@pages/foundation/texts/translate'
import { RowMenuTrigger } from './row-menu-trigger'

type FolderAddMenuProps = {
  /**
   * Neither callback receives a target: the caller has to bind the folder, or the top of the tree,
   * before passing them. Neither reports a result here, so a failure must be handled on the
   * caller's side.
   */
  readonly onCreateSegment: () => void
  readonly onCreateFolder: () => void
}

/** Adds to a folder, or to the top of the tree. */
export function FolderAddMenu({ onCreateSegment, onCreateFolder }: FolderAddMenuProps) {
  const { t } = useTranslation()
  return (
    <DropdownMenu>
      <RowMenuTrigger
        icon={PlusSignIcon}
        label={t('sidebar.items.openFolderAddMenu')}
        tooltip={t('sidebar.items.folderAddTooltip')}
      />
      <DropdownMenuContent className="w-48">
        <DropdownMenuItem onClick={onCreateSegment}>
          <LineIcon icon={NoteAddIcon} />
          {t('common.shared.newSegment')}
        </DropdownMenuItem>
        <DropdownMenuItem onClick={onCreateFolder}>
          <LineIcon icon={FolderAddIcon} />
          {t('sidebar.items.newFolder')}
        </DropdownMenuItem>
      </DropdownMenuContent>
    </DropdownMenu>
  )
}
