import { IconListItem } from '@pages/foundation/icons/icon-list-item'
import { Glyph } from '@pages/foundation/kit/glyph'
import type { ComponentProps } from 'react'

type Props = ComponentProps<typeof IconListItem> & { readonly isChosen: boolean }

/** One of the values that a list of a toolbar offers. */
export const ChoiceRow = ({ isChosen, ...props }: Props) => (
  <IconListItem
    aria-pressed={isChosen}
    trailing={<Glyph name="check" className={isChosen ? undefined : 'invisible'} />}
    className="editor-choice"
    {...props}
  />
)
