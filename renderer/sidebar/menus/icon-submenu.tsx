/*
 * Puts the icon picker into a submenu whose entry shows the icon in use. The choice is passed on
 * as a name, and closing the surrounding menu is left to the caller.
 */
import PaintBrush01Icon from '@hugeicons/core-free-icons/PaintBrush01Icon'
import { renderIconByName } from '@pages/foundation/icons/icon'
import { IconPicker } from '@pages/foundation/icons/icon-picker'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import {
  DropdownMenuSub,
  DropdownMenuSubContent,
  DropdownMenuSubTrigger,
} from '@pages/foundation/kit/menus/dropdown-menu'

type IconSubmenuProps = {
  readonly label: string
  /**
   * When this is missing or gives no drawing, a brush stands in on the entry. An empty value also
   * withholds the reset, even if a callback for it was passed.
   */
  readonly currentIcon?: string | null
  readonly onIconSelect: (name: string) => void
  readonly onIconReset?: () => void
}

/** The entry of a menu in which an icon is chosen. */
export const IconSubmenu = ({
  label,
  currentIcon,
  onIconSelect,
  onIconReset,
}: IconSubmenuProps) => (
  <DropdownMenuSub>
    <DropdownMenuSubTrigger aria-haspopup="dialog">
      {renderIconByName(currentIcon, { size: 16, strokeWidth: 1.5 }) ?? (
        <LineIcon icon={PaintBrush01Icon} />
      )}
      {label}
    </DropdownMenuSubTrigger>
    <DropdownMenuSubContent hasField className="w-fit">
      <IconPicker
        selectedIcon={currentIcon}
        onIconSelect={onIconSelect}
        onIconReset={currentIcon ? onIconReset : undefined}
        resetAsMenuItem
        autoFocusSearch
      />
    </DropdownMenuSubContent>
  </DropdownMenuSub>
)
