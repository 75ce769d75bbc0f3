// @vitest-environment happy-dom
import type { ConceptType } from '@pages/foundation/data/concepts/concept-types'
import type { ConceptRow } from '@pages/foundation/data/concepts/concepts'
import { expect, test } from 'vitest'
import { groupConceptTreeItems } from './concept-tree-items'

/**
 * The position falls back to the id, so sibling types sort by id unless a test passes its own
 * position.
 */
const type = (id: number, parent_type_id: number | null, position = id) =>
  ({ id, name: `Type ${id}`, parent_type_id, position }) as ConceptType
/**
 * The position serves as the id too, so concepts in one test need different positions.
 */
const concept = (name: string, type_id: number | null, position: number) =>
  ({ concepts: { id: position, name, type_id, position } }) as ConceptRow
const namesIn = (groups: ReturnType<typeof groupConceptTreeItems>, id: number | null) =>
  groups.get(id)?.map(({ name }) => name)

test('types and concepts stand in one order', () => {
  const groups = groupConceptTreeItems(
    [type(1, null), type(2, 1)],
    [concept('Ilse', 1, 3), concept('Mara', 1, 1)],
  )
  // Sorted by position across both kinds: Mara 1, Type 2 at 2, Ilse 3.
  expect(namesIn(groups, 1)).toEqual(['Mara', 'Type 2', 'Ilse'])
})

test('what lies in a trashed type, or in a loop of types, shows at the top', () => {
  const groups = groupConceptTreeItems(
    [type(1, 2), type(2, 1), type(3, 2), type(4, 99)],
    [concept('Mara', 99, 5)],
  )
  // Types 1 and 2 are each other's parent and parent 99 is not in the list, so positions 1, 2, 4
  // and 5 meet at the top.
  expect(namesIn(groups, null)).toEqual(['Type 1', 'Type 2', 'Type 4', 'Mara'])
  // Type 3 hangs below the loop without being part of it, so it keeps its parent.
  expect(namesIn(groups, 2)).toEqual(['Type 3'])
})
