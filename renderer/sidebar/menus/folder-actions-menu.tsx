/*
 * Fills the shared row menu with the entries for a folder's icon and colour. The open state,
 * renaming, tags, exclusions and deletion pass through to that menu untouched, while the two
 * labels are set here. Choices go straight to the caller's callbacks, and nothing is stored in
 * between.
 */
import PaintBoardIcon from '@hugeicons/core-free-icons/PaintBoardIcon'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { ColorSwatchPopover } from '@pages/foundation/kit/color/color-swatch-popover'
import { DropdownMenuSeparator } from '@pages/foundation/kit/menus/dropdown-menu'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { ComponentProps } from 'react'
import { IconSubmenu } from './icon-submenu'
import { RowActionsMenu } from './row-actions-menu'

/**
 * The three omitted props are supplied here, so a caller can't pass them.
 */
type FolderActionsMenuProps = Omit<
  ComponentProps<typeof RowActionsMenu>,
  'label' | 'children' | 'deleteLabel'
> & {
  readonly currentIcon?: string | null
  readonly onIconSelect: (name: string) => void
  readonly onIconReset: () => void
  readonly currentColor?: string | null
  readonly onColorSelect: (color: string | null) => void
  /**
   * Separate from the selection, so a caller can show a colour for a while without taking it as
   * the choice.
   */
  readonly onColorPreview: (color: string | null) => void
}

/** What can be done with a folder, from its row. */
export function FolderActionsMenu({
  currentIcon,
  onIconSelect,
  onIconReset,
  currentColor,
  onColorSelect,
  onColorPreview,
  ...menu
}: FolderActionsMenuProps) {
  const { t } = useTranslation()
  return (
    <RowActionsMenu
      label={t('sidebar.items.openFolderActionsMenu')}
      deleteLabel={t('sidebar.items.deleteFolder')}
      {...menu}
    >
      <DropdownMenuSeparator />
      <IconSubmenu
        label={t('sidebar.items.changeFolderIcon')}
        currentIcon={currentIcon}
        onIconSelect={name => {
          // The open state belongs to the caller, so the menu is closed by asking for it.
          // Resetting the icon or choosing a colour makes no such request here.
          onIconSelect(name)
          menu.onOpenChange(false)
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
    </RowActionsMenu>
  )
}
