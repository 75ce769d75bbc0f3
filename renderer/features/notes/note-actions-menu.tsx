/*
 * Draws the menu behind a card's dots button: a completion switch, a colour picker and, below a
 * separator, the items that the caller passes as children. Both controls write through the one
 * mutation of `useUpdateNote`, wrapped in `attempt`, and show the values of the `note` prop, so no
 * second copy of them is kept here. The only local state is whether the menu is open.
 */
import CheckmarkCircle02Icon from '@hugeicons/core-free-icons/CheckmarkCircle02Icon'
import MoreHorizontalIcon from '@hugeicons/core-free-icons/MoreHorizontalIcon'
import PaintBoardIcon from '@hugeicons/core-free-icons/PaintBoardIcon'
import { useUpdateNote } from '@pages/foundation/data/notes/notes'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { Button } from '@pages/foundation/kit/button'
import { ColorSwatchPopover } from '@pages/foundation/kit/color/color-swatch-popover'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuSeparator,
  DropdownMenuSwitchItem,
  DropdownMenuTrigger,
} from '@pages/foundation/kit/menus/dropdown-menu'
import { attempt } from '@pages/foundation/kit/popups/report-failure'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { AppNote } from '@shared/planning/note-record'
import { type ReactNode, useState } from 'react'

type NoteActionsMenuProps = {
  /**
   * Just the fields that the menu shows or needs for the update, so a card can pass its
   * `ShownNote` as it is.
   */
  readonly note: Pick<AppNote, 'id' | 'completed' | 'color'>
  /**
   * Part of the button's accessible name, which tells the menus of several cards apart.
   */
  readonly title: string
  readonly children: ReactNode
}

export function NoteActionsMenu({ note, title, children }: NoteActionsMenuProps) {
  const { t } = useTranslation()
  // Held here and not left to the menu, because `changeColor` has to close it from code.
  const [isOpen, setOpen] = useState(false)
  const { mutateAsync: update } = useUpdateNote(note)
  // Closes the menu at once, without waiting for the update. An empty string is stored as `null`,
  // like a cleared colour.
  const changeColor = (color: string | null) => {
    setOpen(false)
    void attempt(() => update({ color: color || null }))
  }
  return (
    <DropdownMenu modal={false} open={isOpen} onOpenChange={setOpen}>
      <DropdownMenuTrigger
        render={
          <Button
            variant="ghost"
            size="iconXs"
            className="card-action"
            tooltip={t('notes.actions')}
            aria-label={t('notes.actionsAria', { name: title })}
          />
        }
      >
        <LineIcon icon={MoreHorizontalIcon} size={14} />
      </DropdownMenuTrigger>
      <DropdownMenuContent align="end" className="w-56">
        <DropdownMenuSwitchItem
          checked={note.completed}
          onCheckedChange={completed => attempt(() => update({ completed }))}
        >
          <LineIcon icon={CheckmarkCircle02Icon} />
          {t('notes.markComplete')}
        </DropdownMenuSwitchItem>
        <ColorSwatchPopover
          label={t('common.shared.color')}
          icon={<LineIcon icon={PaintBoardIcon} />}
          value={note.color}
          onChange={changeColor}
        />
        <DropdownMenuSeparator />
        {children}
      </DropdownMenuContent>
    </DropdownMenu>
  )
}
