import { useSortable } from '@dnd-kit/sortable'
import { CSS } from '@dnd-kit/utilities'
import { useCreateKanbanCard } from '@pages/foundation/data/kanban/kanban'
import { cardDragProps } from '@pages/foundation/kit/drag/card-drag'
import { DropIndicator } from '@pages/foundation/kit/drag/drop-indicator'
import { besideRow } from '@pages/foundation/kit/drag/use-drag-speech'
import { Glyph } from '@pages/foundation/kit/glyph'
import { attempt } from '@pages/foundation/kit/popups/report-failure'
import { useTranslation } from '@pages/foundation/texts/translate'
import { typeMeanwhile } from '@pages/workspace/typing/typed-ahead'
import { type KanbanColumn, kanbanCardKey } from '@shared/planning/kanban-board'
import { useAtomValue } from 'jotai'
import { memo } from 'react'
import { type FocusRequest, useBoard } from '../board-context'
import { indicatorIndex } from '../drag/card-placement'
import type { CardDrag, DragData } from '../drag/use-board-drag'
import { kanbanViewPreferencesAtom } from '../view-preferences'
import { ColumnAddMenu } from './column-add-menu'
import { ColumnCards } from './column-cards'
import { ColumnHeader } from './column-header'
import { columnShellStyle } from './column-style'

type ColumnProps = {
  readonly column: KanbanColumn
  /** Just made: the writer is going to type its name. */
  readonly isNew: boolean
  readonly isColumnDrag: boolean
  /** Given only to the column that the card leaves and the one it would land in. */
  readonly cardDrag: CardDrag | null
  readonly focusRequest: FocusRequest | null
}

/** The whole lane takes dropped cards; the frame in it is as tall as its content. */
export const KanbanColumnView = memo(function KanbanColumnView(props: ColumnProps) {
  const { t } = useTranslation()
  const { labelId, labelName: name, color } = props.column
  const view = useAtomValue(kanbanViewPreferencesAtom)
  const data: DragData = { type: 'column', labelId, name, ...besideRow(name) }
  const sortable = useSortable({ id: `col-${labelId}`, data })
  return (
    <div
      ref={sortable.setNodeRef}
      className="kanban-lane"
      data-dragged={sortable.isDragging || undefined}
      style={{
        transform: CSS.Translate.toString(sortable.transform),
        transition: sortable.transition,
      }}
    >
      <div
        {...cardDragProps(sortable, t('kanban.columns.drag', { name }))}
        className="kanban-column"
        data-drop-target={props.cardDrag?.placement?.toLabelId === labelId || undefined}
        style={columnShellStyle(color, view)}
      >
        <ColumnBody {...props} />
      </div>
    </div>
  )
})

/** Memoised apart from the frame, which renders whenever anything on the board is dragged over. */
const ColumnBody = memo(function ColumnBody({ column, isNew, cardDrag, ...props }: ColumnProps) {
  const { t } = useTranslation()
  const { labelId, labelName: name } = column
  const { projectId, requestFocus } = useBoard()
  const { mutateAsync: createCard } = useCreateKanbanCard(projectId)
  const addNote = () =>
    attempt(async () => {
      const card = await typeMeanwhile(() => createCard(labelId))
      requestFocus({ key: kanbanCardKey(card), on: 'text' })
    })
  const line =
    cardDrag?.placement?.toLabelId === labelId
      ? indicatorIndex(column, cardDrag.card, cardDrag.placement.toIndex)
      : null
  return (
    <>
      <ColumnHeader column={column} isNew={isNew} onAddNote={addNote} />
      {column.cards.length > 0 ? (
        <ColumnCards cards={column.cards} cardDrag={cardDrag} lineIndex={line} {...props} />
      ) : (
        <div className="relative px-2 py-1">
          <DropIndicator visible={line !== null} className="inset-x-2 -top-px" />
          <button
            type="button"
            className="kanban-empty"
            data-hint={t('kanban.columns.dropHere')}
            data-action={t('common.shared.addNote')}
            aria-label={t('kanban.columns.addNoteIn', { name })}
            data-one-click
            onClick={addNote}
          />
        </div>
      )}
      <ColumnAddMenu
        column={column}
        onAddNote={addNote}
        trigger={
          <button
            type="button"
            className="kanban-add"
            aria-label={t('kanban.columns.addEntityIn', { name })}
          >
            <Glyph name="plus" size={12} />
            {t('kanban.columns.addEntity')}
          </button>
        }
      />
    </>
  )
})
