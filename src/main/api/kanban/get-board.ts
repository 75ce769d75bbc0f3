import { getLabelsForEntities } from '@main/api/label/entity-labels'
import type {
  KanbanBoard,
  KanbanCard,
  KanbanCardRef,
  KanbanEntityType,
} from '@shared/planning/kanban-board'
import { groupPairs } from '@shared/utils/group-pairs'
import { getKanbanLabelsForProject, getOrderedCardRefs } from './board-order'
import { getLinkedEntitiesForNoteCards, getNestedNotesForKanbanEntities } from './card-details'
import { readCardFaces } from './read-cards'

/** Takes a fixed number of queries, whatever the number of cards. */
export function getKanbanBoard(projectId: number): KanbanBoard {
  const labels = getKanbanLabelsForProject(projectId)
  const refs = getOrderedCardRefs(
    projectId,
    labels.map(({ id }) => id),
  )
  const idsByType = groupPairs([...refs.values()].flat().map(ref => [ref.entityType, ref.entityId]))
  const cards = new Map(
    [...idsByType].map(([type, ids]) => [type, readCards(projectId, type, ids)]),
  )
  const cardOf = (ref: KanbanCardRef) => cards.get(ref.entityType)!.get(ref.entityId)!
  return {
    columns: labels.map(({ id, name, color }, index) => ({
      labelId: id,
      labelName: name,
      color,
      position: index + 1,
      cards: (refs.get(id) ?? []).map(ref => ({ ...cardOf(ref), labelId: id })),
    })),
  }
}

function readCards(
  projectId: number,
  type: KanbanEntityType,
  ids: readonly number[],
): ReadonlyMap<number, Omit<KanbanCard, 'labelId'>> {
  const labels = getLabelsForEntities(projectId, type)
  const nestedNotes = getNestedNotesForKanbanEntities(type, ids)
  const linkedEntities = type === 'note' ? getLinkedEntitiesForNoteCards(ids) : undefined
  const cards = readCardFaces(projectId, type, ids).map(face => ({
    ...face,
    labels: (labels.get(face.id) ?? []).map(
      ({ label: { id, name, color, description, scopes } }) => ({
        id,
        name,
        color,
        description,
        scopes,
      }),
    ),
    nestedNotes: nestedNotes.get(face.id) ?? [],
    linkedEntities: linkedEntities?.get(face.id) ?? [],
  }))
  return new Map(cards.map(card => [card.id, card]))
}
