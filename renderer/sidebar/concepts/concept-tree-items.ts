import type { ConceptType } from '@pages/foundation/data/concepts/concept-types'
import type { ConceptRow, ListedConcept } from '@pages/foundation/data/concepts/concepts'
import { typeChain } from '@shared/concepts/type-tree'
import { sortItems } from '@shared/tree/tree-order'
import { groupPairs } from '@shared/utils/group-pairs'
import { itemMaker } from '../tree/item-tree'

export type TypeItem = ConceptType & { readonly itemType: 'concept-type' }
export type ConceptItem = ListedConcept &
  Pick<ConceptRow, 'labels'> & { readonly itemType: 'concept' }
export type ConceptTreeItem = TypeItem | ConceptItem

const toTypeItem = itemMaker(
  (type: ConceptType): TypeItem => ({ ...type, itemType: 'concept-type' }),
)
const toConceptItem = itemMaker(
  ({ concepts, labels }: ConceptRow): ConceptItem => ({ ...concepts, labels, itemType: 'concept' }),
)

/**
 * The children of each type in order; null is the top level. Items whose parent is in the trash, and types whose
 * parents form a loop, are also at the top level, so that all can be reached.
 */
export function groupConceptTreeItems(types: readonly ConceptType[], rows: readonly ConceptRow[]) {
  const liveIds = new Set<number | null>(types.map(({ id }) => id))
  const liveOrTop = (typeId: number | null) => (liveIds.has(typeId) ? typeId : null)
  const parentOf = ({ id, parent_type_id }: ConceptType) =>
    typeChain(types, id).at(-1)?.parent_type_id === id ? null : liveOrTop(parent_type_id)
  const groups = groupPairs<number | null, ConceptTreeItem>([
    ...types.map(type => [parentOf(type), toTypeItem(type)] as const),
    ...rows.map(row => [liveOrTop(row.concepts.type_id), toConceptItem(row)] as const),
  ])
  return new Map([...groups].map(([id, group]) => [id, sortItems(group, 'concept-type')]))
}
