import { Popover, PopoverContent } from '@pages/foundation/kit/popups/popover'
import { translate } from '@pages/foundation/texts/translate'
import type { ComponentProps } from 'react'
import { NoteById } from './note-by-id'

type Props = Pick<ComponentProps<typeof PopoverContent>, 'anchor'> & {
  readonly noteId: number
  readonly projectId: number
  readonly onClose: () => void
}

/** Shows a note where something refers to it: notes have no page of their own. */
export const NotePopover = ({ noteId, projectId, anchor, onClose }: Props) => (
  <Popover open onOpenChange={onClose}>
    <PopoverContent
      aria-label={translate('common.note')}
      anchor={anchor}
      align="start"
      className="gap-0 p-0"
    >
      <NoteById key={noteId} id={noteId} projectId={projectId} />
    </PopoverContent>
  </Popover>
)
