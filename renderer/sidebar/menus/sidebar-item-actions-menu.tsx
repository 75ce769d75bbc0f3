/*
 * Fills the shared row menu with the entries for branching, duplicating, icon and colour, each
 * present when its callback is. What it doesn't take for itself goes on to the shared menu,
 * including the open state, which it also uses to close the menu after a choice of icon or colour.
 * The button is named after the row, so that screen readers can tell the many menus apart.
 */
import Copy01Icon from '@hugeicons/core-free-icons/Copy01Icon'
import GitBranchPlusIcon from '@hugeicons/core-free-icons/GitBranchPlusIcon'
import PaintBoardIcon from '@hugeicons/core-free-icons/PaintBoardIcon'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { ColorSwatchPopover } from '@pages/foundation/kit/color/color-swatch-popover'
import { DropdownMenuItem, DropdownMenuSeparator } from '@pages/foundation/kit/menus/dropdown-menu'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { ComponentProps } from 'react'
import { IconSubmenu } from './icon-submenu'
import { RowActionsMenu } from './row-actions-menu'

/** An entry whose handler is missing is left out. */
type SidebarItemActionsMenuProps = Omit<
  ComponentProps<typeof RowActionsMenu>,
  'label' | 'children'
> & {
  /**
   * A row passes just the callbacks that suit it, so one component serves different kinds of row.
   */
  readonly onCreateBranch?: () => void
  readonly onDuplicate?: () => void
  /**
   * Disables the duplicate entry without hiding it, so a second click can't start another copy
   * meanwhile.
   */
  readonly isDuplicating?: boolean
  readonly currentIcon?: string | null
  readonly onIconSelect?: (name: string) => void
  /**
   * Has an effect only along with the select callback, and the submenu offers it only while an
   * icon is set.
   */
  readonly onIconReset?: () => void
  readonly currentColor?: string | null
  readonly onColorSelect?: (color: string | null) => void
}

/** What can be done with a segment or concept, from its row. */
export function SidebarItemActionsMenu({
  onCreateBranch,
  onDuplicate,
  isDuplicating = false,
  currentIcon,
  onIconSelect,
  onIconReset,
  currentColor,
  onColorSelect,
  ...menu
}: SidebarItemActionsMenuProps) {
  const { t } = useTranslation()
  // The caller owns the open state, so this asks for the change and relies on the caller to carry
  // it out.
  const close = () => menu.onOpenChange(false)
  return (
    <RowActionsMenu
      label={t('common.shared.actionOn', {
        action: t('common.shared.moreActions'),
        name: menu.currentName,
      })}
      {...menu}
    >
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
            // The choice is reported before the menu closes; a reset goes to the caller without
            // closing it.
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
            // A chosen colour closes the menu as well, unlike in the folder menu, and no preview
            // callback is passed to the popover.
            onColorSelect(color)
            close()
          }}
        />
      )}
      {(onIconSelect || onColorSelect) && <DropdownMenuSeparator />}
    </RowActionsMenu>
  )
}
