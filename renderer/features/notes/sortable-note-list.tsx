/*
 * Draws notes as a one-column list whose order can be changed by dragging. The list keeps no order
 * of its own: the ids come from `notes`, and `useSortableList` gets them together with `onReorder`
 * and returns the props for the drag context and the place of the drop line. Each note is wrapped
 * in an element that measures and moves it, while the card itself is drawn by the caller's
 * `renderNote`.
 */
import { DndContext } from '@dnd-kit/core'
import { SortableContext, useSortable } from '@dnd-kit/sortable'
import { CSS } from '@dnd-kit/utilities'
import { useMentionNames } from '@pages/foundation/data/mentions/current-names'
import { cardDragProps } from '@pages/foundation/kit/drag/card-drag'
import { DropIndicator } from '@pages/foundation/kit/drag/drop-indicator'
import { useSortableList } from '@pages/foundation/kit/drag/use-sortable-list'
import { useTranslation } from '@pages/foundation/texts/translate'
import { deriveNoteLabel } from '@shared/content/note-label'
import type { AppNote } from '@shared/planning/note-record'
import type { ReactNode } from 'react'

type RenderNote = (note: AppNote, dragProps: ReturnType<typeof cardDragProps>) => ReactNode

type SortableNoteListProps = {
  readonly notes: readonly AppNote[]
  readonly onReorder: (ids: number[]) => void
  /**
   * The wrapper binds no drag listeners itself, so the card has to put `dragProps` on one of its
   * elements.
   */
  readonly renderNote: RenderNote
}

/** The other cards stay where they are; a line shows where the dragged one will land. */
const stayInPlace = () => null

/** Notes that are sorted by pointer or by keyboard. */
export function SortableNoteList({ notes, onReorder, renderNote }: SortableNoteListProps) {
  const ids = notes.map(({ id }) => id)
  // The index counts gaps, not notes: with three notes, 0 is above the first and 3 below the last.
  // A gap between two notes matches in both, so 1 is below the first and above the second.
  const { dndContextProps, dropIndicatorIndex } = useSortableList(ids, onReorder)
  return (
    <DndContext {...dndContextProps}>
      <SortableContext items={ids} strategy={stayInPlace}>
        <ul className="grid grid-cols-1 gap-2">
          {notes.map((note, index) => (
            <li key={note.id} className="relative">
              <DropIndicator visible={dropIndicatorIndex === index} className="-top-1.25" />
              <SortableNote note={note} render={renderNote} />
              <DropIndicator visible={dropIndicatorIndex === index + 1} className="-bottom-1.25" />
            </li>
          ))}
        </ul>
      </SortableContext>
    </DndContext>
  )
}

/**
 * A component of its own because its hooks run once for each note, and hooks can't be called
 * inside the `map` of the list.
 */
function SortableNote({ note, render }: { readonly note: AppNote; readonly render: RenderNote }) {
  const { t } = useTranslation()
  // Must be the same id that `SortableContext` gets in `items`.
  const sortable = useSortable({ id: note.id })
  const names = useMentionNames(note.project_id)
  const label = t('notes.reorder', { name: deriveNoteLabel(note.content, names) })
  return (
    <div
      ref={sortable.setNodeRef}
      className={sortable.isDragging ? 'relative z-10 opacity-70' : undefined}
      style={{ transform: CSS.Translate.toString(sortable.transform) }}
    >
      {render(note, cardDragProps(sortable, label))}
    </div>
  )
}
