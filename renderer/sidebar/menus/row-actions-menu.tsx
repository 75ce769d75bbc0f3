/*
 * Builds the menu that the rows share, in a fixed order: rename, tags, the entries of the
 * particular row, exclusions, delete. Optional parts appear when their props are present. The open
 * state is controlled from outside, which lets a row open the same menu without its button, at
 * another anchor if need be.
 */
import Delete02Icon from '@hugeicons/core-free-icons/Delete02Icon'
import MoreHorizontalIcon from '@hugeicons/core-free-icons/MoreHorizontalIcon'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
} from '@pages/foundation/kit/menus/dropdown-menu'
import { RenameSubmenu } from '@pages/foundation/kit/menus/rename-submenu'
import { attempt } from '@pages/foundation/kit/popups/report-failure'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { ReactNode } from 'react'
import { RowTagSubmenu, type TaggedRow } from '../tags/sidebar-tags'
import { ExclusionItems, type ExclusionItemsProps } from './exclusions'
import type { MenuOpenState } from './menu-open-state'
import { RowMenuTrigger } from './row-menu-trigger'

type RowActionsMenuProps = MenuOpenState &
  ExclusionItemsProps & {
    readonly label: string
    /**
     * Falls back to the general folder actions text when missing.
     */
    readonly tooltip?: string
    readonly currentName: string
    /** Absent where the name is nothing to change. */
    readonly onRename?: (name: string) => Promise<unknown>
    /** Absent for rows that carry no tags. */
    readonly tagged?: TaggedRow
    /**
     * Has no fallback, since the wording depends on the kind of row.
     */
    readonly deleteLabel: string
    /**
     * Called directly on the click; any question to confirm the deletion is up to the caller.
     */
    readonly onDelete: () => void
    /** What this kind of row can do besides. */
    readonly children: ReactNode
  }

/** The menu of a row, from its name to its end. */
export function RowActionsMenu({
  open,
  anchor,
  onOpenChange,
  onOpenChangeComplete,
  label,
  tooltip,
  currentName,
  onRename,
  tagged,
  deleteLabel,
  onDelete,
  children,
  ...exclusions
}: RowActionsMenuProps) {
  const { t } = useTranslation()
  // The menu closes after a rename that went through. Otherwise it stays open so that the name can
  // be corrected, and the result goes back to the rename field either way.
  const rename = async (name: string) => {
    const isRenamed = await attempt(async () => onRename?.(name))
    if (isRenamed) onOpenChange(false)
    return isRenamed
  }
  // What the destructuring left over are the exclusion props, which are handed on whole. Without
  // their callbacks they draw nothing, and the delete entry follows directly.
  return (
    <DropdownMenu modal={false} {...{ open, onOpenChange, onOpenChangeComplete }}>
      <RowMenuTrigger
        icon={MoreHorizontalIcon}
        label={label}
        tooltip={tooltip ?? t('sidebar.items.folderActionsTooltip')}
      />
      <DropdownMenuContent anchor={anchor} className="w-72">
        {onRename && (
          <RenameSubmenu
            label={t('sidebar.manuscripts.rename')}
            placeholder={t('common.name')}
            currentName={currentName}
            onRename={rename}
          />
        )}
        {tagged && <RowTagSubmenu {...tagged} />}
        {children}
        <ExclusionItems {...exclusions} />
        <DropdownMenuItem variant="destructive" onClick={onDelete}>
          <LineIcon icon={Delete02Icon} />
          <span className="truncate">{deleteLabel}</span>
        </DropdownMenuItem>
      </DropdownMenuContent>
    </DropdownMenu>
  )
}
