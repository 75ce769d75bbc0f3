import type { DropdownMenuContent } from '@pages/foundation/kit/menus/dropdown-menu'
import type { ComponentProps } from 'react'

/** A menu that its row opens as well, by a secondary click or by keyboard. */
export type MenuOpenState = {
  readonly open: boolean
  /** Where it opens, if not at its button: that of a deeply nested row can lie out of view. */
  readonly anchor?: ComponentProps<typeof DropdownMenuContent>['anchor']
  readonly onOpenChange: (isOpen: boolean) => void
  readonly onOpenChangeComplete?: (isOpen: boolean) => void
}
