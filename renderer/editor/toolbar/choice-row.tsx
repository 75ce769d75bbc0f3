import { Glyph } from '@pages/foundation/kit/glyph'
import type { ComponentProps, ReactNode } from 'react'

type Props = Omit<ComponentProps<'button'>, 'className'> & {
  readonly icon?: ReactNode
  /** Absent for a row that is an action, not a value. */
  readonly isChosen?: boolean
}

/** A row in a toolbar list. It looks like a menu item, and leaves the focus in the text. */
export const ChoiceRow = ({ icon, isChosen, children, ...props }: Props) => (
  <button
    type="button"
    aria-pressed={isChosen}
    className="menu-item menu-item-marked editor-choice"
    {...props}
  >
    {icon}
    <span className="truncate">{children}</span>
    {isChosen && <Glyph name="check" className="menu-mark" />}
  </button>
)
