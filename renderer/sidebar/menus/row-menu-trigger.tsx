/*
 * Draws the icon button that opens a row's menu; it has to stand inside a dropdown menu to find
 * the one it opens.
 */
import type { IconSvgElement } from '@hugeicons/react'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { Button } from '@pages/foundation/kit/button'
import { DropdownMenuTrigger } from '@pages/foundation/kit/menus/dropdown-menu'

type RowMenuTriggerProps = {
  readonly icon: IconSvgElement
  /**
   * The button shows no text, so this is its accessible name.
   */
  readonly label: string
  readonly tooltip: string
}

/** A small button on a row that opens a menu. */
export const RowMenuTrigger = ({ icon, label, tooltip }: RowMenuTriggerProps) => (
  <DropdownMenuTrigger
    render={<Button variant="ghost" size="iconXs" tooltip={tooltip} aria-label={label} />}
  >
    <LineIcon icon={icon} size={12} />
  </DropdownMenuTrigger>
)
