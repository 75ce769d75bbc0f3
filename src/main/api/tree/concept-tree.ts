import { conceptsTable, entityTypesTable } from '@shared/db/schemas/concept'
import type { SiblingTree } from './sibling-tree'

/** The world: concepts in their types. Concepts without a type stand beside the outermost types. */
export const conceptTree: SiblingTree = {
  container: {
    itemType: 'concept-type',
    table: entityTypesTable,
    parent: entityTypesTable.parent_type_id,
  },
  leaf: { itemType: 'concept', table: conceptsTable, parent: conceptsTable.type_id },
  // A concept restored before its type keeps it, and goes back into it with the type's own restore.
  showsOrphansAtTop: true,
}
