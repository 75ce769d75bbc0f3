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
import { useLayoutEffect, useRef } from 'react'

type RowAction = {
  readonly label: string
  readonly icon: IconSvgElement
  readonly onClick: () => void
}

type RowActionsMenuProps = {
  /** The row's name, for the button's accessible name. */
  readonly name: string
  readonly actions?: readonly RowAction[]
  readonly onDelete: () => void
}

export function RowActionsMenu({ name, actions = [], onDelete }: RowActionsMenuProps) {
  const { t } = useTranslation()
  const trigger = useRef<HTMLButtonElement>(null)
  const isDeleted = useRef(false)
  useLayoutEffect(() => {
    const button = trigger.current!
    return () => {
      if (isDeleted.current) passFocusOn(button)
    }
  }, [])
  return (
    <DropdownMenu>
      <DropdownMenuTrigger
        ref={trigger}
        data-row-actions="true"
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
        <DropdownMenuItem
          variant="destructive"
          onClick={() => {
            isDeleted.current = true
            onDelete()
          }}
        >
          <LineIcon icon={Delete02Icon} />
          {t('common.delete')}
        </DropdownMenuItem>
      </DropdownMenuContent>
    </DropdownMenu>
  )
}

/** To the menu of the row that is next once this one has gone, unless the writer is elsewhere by then. */
function passFocusOn(button: HTMLElement) {
  const all = Array.from(document.querySelectorAll<HTMLElement>('[data-row-actions]'))
  const at = all.indexOf(button)
  const nearest = [...all.slice(at + 1), ...all.slice(0, at).reverse()]
  queueMicrotask(() => {
    if (document.activeElement === document.body) nearest.find(each => each.isConnected)?.focus()
  })
}
