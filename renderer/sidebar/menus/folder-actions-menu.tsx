import Delete02Icon from '@hugeicons/core-free-icons/Delete02Icon'
import MoreHorizontalIcon from '@hugeicons/core-free-icons/MoreHorizontalIcon'
import PaintBoardIcon from '@hugeicons/core-free-icons/PaintBoardIcon'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuSeparator,
} from '@pages/foundation/kit/dropdown-menu'
import { useTranslation } from '@pages/foundation/texts/translate'
import { ColorSwatchPopover } from './color-swatch-popover'
import { ExclusionItems, type ExclusionItemsProps } from './exclusions'
import { IconSubmenu } from './icon-submenu'
import type { MenuOpenState } from './menu-open-state'
import { RenameSubmenu } from './rename-submenu'
import { RowMenuTrigger } from './row-menu-trigger'

type FolderActionsMenuProps = MenuOpenState &
  ExclusionItemsProps & {
    readonly folderName: string
    readonly onRenameFolder: (name: string) => unknown
    readonly currentIcon?: string | null
    readonly onIconSelect: (name: string) => void
    readonly onIconReset: () => void
    readonly currentColor?: string | null
    readonly onColorSelect: (color: string | null) => void
    readonly onColorPreview: (color: string | null) => void
    readonly onDeleteFolder: () => void
  }

/** What can be done with a folder, from its row. */
export function FolderActionsMenu({
  open,
  onOpenChange,
  onOpenChangeComplete,
  folderName,
  onRenameFolder,
  currentIcon,
  onIconSelect,
  onIconReset,
  currentColor,
  onColorSelect,
  onColorPreview,
  onDeleteFolder,
  ...exclusions
}: FolderActionsMenuProps) {
  const { t } = useTranslation()
  const close = () => onOpenChange(false)
  return (
    <DropdownMenu modal={false} {...{ open, onOpenChange, onOpenChangeComplete }}>
      <RowMenuTrigger
        icon={MoreHorizontalIcon}
        label={t('sidebar.items.openFolderActionsMenu')}
        tooltip={t('sidebar.items.folderActionsTooltip')}
      />
      <DropdownMenuContent className="w-60">
        <RenameSubmenu
          label={t('sidebar.manuscripts.rename')}
          placeholder={t('common.name')}
          currentName={folderName}
          onRename={async name => {
            if ((await onRenameFolder(name)) === false) return false
            close()
            return true
          }}
        />
        <DropdownMenuSeparator />
        <IconSubmenu
          label={t('sidebar.items.changeFolderIcon')}
          currentIcon={currentIcon}
          onIconSelect={name => {
            onIconSelect(name)
            close()
          }}
          onIconReset={onIconReset}
        />
        <ColorSwatchPopover
          label={t('sidebar.items.changeFolderColor')}
          icon={<LineIcon icon={PaintBoardIcon} />}
          value={currentColor}
          onChange={onColorSelect}
          onPreviewChange={onColorPreview}
        />
        <DropdownMenuSeparator />
        <ExclusionItems {...exclusions} />
        <DropdownMenuItem variant="destructive" onClick={onDeleteFolder}>
          <LineIcon icon={Delete02Icon} />
          {t('sidebar.items.deleteFolder')}
        </DropdownMenuItem>
      </DropdownMenuContent>
    </DropdownMenu>
  )
}
