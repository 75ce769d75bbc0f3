/*
 * Renders an icon button that opens a menu with a row's own actions, in the order given, and a
 * delete item that is always last. A separator is drawn only when there are other actions. Nothing
 * is confirmed here: choosing an item calls its callback directly.
 */
import Delete02Icon from '@hugeicons/core-free-icons/Delete02Icon'
import MoreVerticalIcon from '@hugeicons/core-free-icons/MoreVerticalIcon'
import type { IconSvgElement } from '@hugeicons/react'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { Button } from '@pages/foundation/kit/button'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuSeparator,
  DropdownMenuTrigger,
} from '@pages/foundation/kit/menus/dropdown-menu'
import { useTranslation } from '@pages/foundation/texts/translate'

type RowAction = {
  /**
   * Also the React key, so the actions of one row need different labels.
   */
  readonly label: string
  readonly icon: IconSvgElement
  readonly onClick: () => void
}

type RowActionsMenuProps = {
  /** The row's name, for the button's accessible name. */
  readonly name: string
  readonly actions?: readonly RowAction[]
  /**
   * The caller removes the row, and asks first if a question is wanted.
   */
  readonly onDelete: () => void
}

export function RowActionsMenu({ name, actions = [], onDelete }: RowActionsMenuProps) {
  // The name tells otherwise equal buttons apart: Thaw gives "Actions for Thaw", by which the test
  // finds it.
  const { t } = useTranslation()
  return (
    <DropdownMenu>
      <DropdownMenuTrigger
        render={<Button variant="icon" aria-label={t('timeSystem.editor.rowActions', { name })} />}
      >
        <LineIcon icon={MoreVerticalIcon} />
      </DropdownMenuTrigger>
      <DropdownMenuContent align="end" className="w-48">
        {actions.map(({ label, icon, onClick }) => (
          <DropdownMenuItem key={label} onClick={onClick}>
            <LineIcon icon={icon} />
            {label}
          </DropdownMenuItem>
        ))}
        {actions.length > 0 && <DropdownMenuSeparator />}
        <DropdownMenuItem variant="destructive" onClick={onDelete}>
          <LineIcon icon={Delete02Icon} />
          {t('common.delete')}
        </DropdownMenuItem>
      </DropdownMenuContent>
    </DropdownMenu>
  )
}
