import Copy01Icon from '@hugeicons/core-free-icons/Copy01Icon'
import Delete02Icon from '@hugeicons/core-free-icons/Delete02Icon'
import GitBranchPlusIcon from '@hugeicons/core-free-icons/GitBranchPlusIcon'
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

/** An entry whose handler is missing is left out. */
type SidebarItemActionsMenuProps = MenuOpenState &
  ExclusionItemsProps & {
    readonly currentName?: string
    readonly onRename?: (name: string) => unknown
    readonly onCreateBranch?: () => void
    readonly onDuplicate?: () => void
    readonly isDuplicating?: boolean
    readonly currentIcon?: string | null
    readonly onIconSelect?: (name: string) => void
    readonly onIconReset?: () => void
    readonly currentColor?: string | null
    readonly onColorSelect?: (color: string | null) => void
    readonly deleteLabel: string
    readonly onDelete: () => void
  }

/** What can be done with a segment or concept, from its row. */
export function SidebarItemActionsMenu({
  open,
  onOpenChange,
  onOpenChangeComplete,
  currentName,
  onRename,
  onCreateBranch,
  onDuplicate,
  isDuplicating = false,
  currentIcon,
  onIconSelect,
  onIconReset,
  currentColor,
  onColorSelect,
  deleteLabel,
  onDelete,
  ...exclusions
}: SidebarItemActionsMenuProps) {
  const { t } = useTranslation()
  const close = () => onOpenChange(false)
  return (
    <DropdownMenu modal={false} {...{ open, onOpenChange, onOpenChangeComplete }}>
      <RowMenuTrigger
        icon={MoreHorizontalIcon}
        label={t('common.shared.moreActions')}
        tooltip={t('sidebar.items.folderActionsTooltip')}
      />
      <DropdownMenuContent className="w-60">
        {onRename && currentName && (
          <RenameSubmenu
            label={t('sidebar.manuscripts.rename')}
            placeholder={t('common.name')}
            currentName={currentName}
            onRename={async name => {
              if ((await onRename(name)) === false) return false
              close()
              return true
            }}
          />
        )}
        {onCreateBranch && (
          <DropdownMenuItem onClick={onCreateBranch}>
            <LineIcon icon={GitBranchPlusIcon} />
            {t('documentBranches.newFromSidebar')}
          </DropdownMenuItem>
        )}
        {onDuplicate && (
          <>
            <DropdownMenuItem disabled={isDuplicating} onClick={onDuplicate}>
              <LineIcon icon={Copy01Icon} />
              {t('common.shared.duplicate')}
            </DropdownMenuItem>
            <DropdownMenuSeparator />
          </>
        )}
        {onIconSelect && (
          <IconSubmenu
            label={t('sidebar.items.changeConceptIcon')}
            currentIcon={currentIcon}
            onIconSelect={name => {
              onIconSelect(name)
              close()
            }}
            onIconReset={onIconReset}
          />
        )}
        {onColorSelect && (
          <ColorSwatchPopover
            label={t('sidebar.items.changeConceptColor')}
            icon={<LineIcon icon={PaintBoardIcon} />}
            value={currentColor}
            onChange={color => {
              onColorSelect(color)
              close()
            }}
          />
        )}
        {(onIconSelect || onColorSelect) && <DropdownMenuSeparator />}
        <ExclusionItems {...exclusions} />
        <DropdownMenuItem variant="destructive" onClick={onDelete}>
          <LineIcon icon={Delete02Icon} />
          <span className="truncate">{deleteLabel}</span>
        </DropdownMenuItem>
      </DropdownMenuContent>
    </DropdownMenu>
  )
}
