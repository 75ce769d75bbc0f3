import { DndContext, useDroppable } from '@dnd-kit/core'
import { horizontalListSortingStrategy, SortableContext } from '@dnd-kit/sortable'
import { useMoveKanbanCard, useReorderKanbanColumns } from '@pages/foundation/data/kanban/kanban'
import { useCreateLabel } from '@pages/foundation/data/labels/project-labels'
import { Glyph } from '@pages/foundation/kit/glyph'
import { attempt } from '@pages/foundation/kit/popups/report-failure'
import { useTranslation } from '@pages/foundation/texts/translate'
import { typeMeanwhile } from '@pages/workspace/typing/typed-ahead'
import { type KanbanCard, type KanbanColumn, kanbanCardKey } from '@shared/planning/kanban-board'
import { reorderVisible } from '@shared/utils/reorder-visible'
import { useAtomValue } from 'jotai'
import { useInsertionEffect, useMemo, useRef, useState } from 'react'
import { type BoardActions, BoardContext, type FocusRequest } from './board-context'
import { DeleteCardDialog, ImageCardDialog } from './cards/card-dialogs'
import { KanbanColumnView } from './columns/kanban-column-view'
import { KanbanDragPreview } from './drag/kanban-drag-preview'
import { type CardDrag, type DragData, useBoardDrag } from './drag/use-board-drag'
import { kanbanViewPreferencesAtom } from './view-preferences'

type BoardProps = { readonly projectId: number; readonly columns: readonly KanbanColumn[] }

export function KanbanBoardView({ projectId, columns: all }: BoardProps) {
  const { t } = useTranslation()
  const { showEmptyColumns } = useAtomValue(kanbanViewPreferencesAtom)
  const [newColumnId, setNewColumnId] = useState<number | null>(null)
  const columns = all.filter(
    ({ labelId, cards }) => showEmptyColumns || cards.length > 0 || labelId === newColumnId,
  )
  const [focusRequest, requestFocus] = useState<FocusRequest | null>(null)
  const [toDelete, requestDelete] = useState<KanbanCard | null>(null)
  const [shownImage, showImage] = useState<KanbanCard | null>(null)
  const moveCard = useMoveKanbanCard(projectId)
  const reorderColumns = useReorderKanbanColumns(projectId)
  const { mutateAsync: createLabel } = useCreateLabel()

  const addColumn = (card?: KanbanCard) =>
    attempt(async () => {
      const name = t('kanban.columns.new')
      const create = () =>
        createLabel({ projectId, name, scopes: ['kanban'], ensureUniqueName: true })
      const label = await (card ? create() : typeMeanwhile(create))
      if (card) await moveCard({ ...card, toLabelId: label.id, toIndex: 0 })
      else setNewColumnId(label.id)
    })
  const { cardDrag, isColumnDrag, ...drag } = useBoardDrag({
    columns,
    onMoveCard: (card, placement, keepFocus) => {
      const key = kanbanCardKey({ ...card, labelId: placement.toLabelId })
      requestFocus(keepFocus ? { key, on: 'card' } : null)
      void attempt(() => moveCard({ ...card, ...placement }))
    },
    onDropOnNewColumn: addColumn,
    onReorderColumns: ids => {
      const allIds = all.map(({ labelId }) => labelId)
      void attempt(() => reorderColumns(reorderVisible(allIds, ids)))
    },
  })

  const liftCard = useRef(drag.liftCard)
  useInsertionEffect(() => {
    liftCard.current = drag.liftCard
  })
  const actions = useMemo(
    (): BoardActions => ({
      projectId,
      requestFocus,
      requestDelete,
      showImage,
      liftCard: card => liftCard.current(card),
    }),
    [projectId],
  )
  const order = columns.map(({ labelId }) => `col-${labelId}`).join()
  const columnIds = useMemo(() => order.split(','), [order])

  return (
    <BoardContext value={actions}>
      <DndContext {...drag.dndContextProps}>
        <div className="kanban-board" {...drag.keyboardProps}>
          <SortableContext items={columnIds} strategy={horizontalListSortingStrategy}>
            {columns.map(column => (
              <KanbanColumnView
                key={column.labelId}
                column={column}
                isNew={column.labelId === newColumnId}
                isColumnDrag={isColumnDrag}
                cardDrag={concerns(cardDrag, column) ? cardDrag : null}
                focusRequest={
                  focusRequest?.key.startsWith(`${column.labelId}:`) ? focusRequest : null
                }
              />
            ))}
          </SortableContext>
          <div className="grid w-56 flex-none content-start gap-3">
            <KanbanNewColumnDropZone disabled={isColumnDrag} onClick={() => addColumn()} />
            {columns.length === 0 && (
              <p className="empty-state px-3">
                {t(all.length === 0 ? 'kanban.empty' : 'graph.nothingShown')}
              </p>
            )}
          </div>
        </div>
        {cardDrag && !cardDrag.isByKeyboard && <KanbanDragPreview card={cardDrag.card} />}
      </DndContext>
      <p aria-live="assertive" className="sr-only">
        {drag.speech}
      </p>
      {toDelete && <DeleteCardDialog card={toDelete} onClose={() => requestDelete(null)} />}
      {shownImage && <ImageCardDialog card={shownImage} onClose={() => showImage(null)} />}
    </BoardContext>
  )
}

const concerns = (drag: CardDrag | null, { labelId }: KanbanColumn) =>
  drag?.card.labelId === labelId || drag?.placement?.toLabelId === labelId

const NEW_COLUMN = 'create-column-drop'

function KanbanNewColumnDropZone({
  disabled,
  onClick,
}: {
  disabled: boolean
  onClick: () => void
}) {
  const { t } = useTranslation()
  const place = t('sidebar.drag.into', { name: t('kanban.columns.new') })
  const data: DragData = { type: NEW_COLUMN, place }
  const { setNodeRef, isOver } = useDroppable({ id: NEW_COLUMN, data, disabled })
  return (
    <button
      ref={setNodeRef}
      type="button"
      className="kanban-new-column"
      data-drop-target={isOver || undefined}
      data-one-click
      onClick={onClick}
    >
      <Glyph name="plus" />
      {t('kanban.columns.new')}
    </button>
  )
}
