import { translate } from '@pages/foundation/texts/translate'
import type { KanbanCard, KanbanColumn } from '@shared/planning/kanban-board'
import type { CardPlacement } from './card-placement'

/** Says where a card would land, for those who cannot see it; `null` where it came from. */
export function sayPlacement(
  columns: readonly KanbanColumn[],
  card: KanbanCard,
  { toLabelId, toIndex }: CardPlacement,
): string | null {
  const target = columns.find(({ labelId }) => labelId === toLabelId)
  if (!target || target.cards[toIndex] === card) return null
  const column = target.labelName
  const next = target.cards.filter(other => other !== card)[toIndex]
  return next
    ? translate('kanban.drag.before', { column, name: next.title })
    : translate('sidebar.drag.lastIn', { name: column })
}
