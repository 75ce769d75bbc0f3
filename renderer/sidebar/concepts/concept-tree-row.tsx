/*
 * Draws one row of the concept tree, choosing between a type row and a concept row inside a shared
 * branch that draws the lines. What differs from row to row comes in through props, while colours,
 * list style and the rename setter come from the tree's context. While a row is being renamed, a
 * name field is handed down in its place data, and that field saves through the mutation for its
 * kind.
 */
import { useRenameConcept } from '@pages/features/concepts/use-rename-concept'
import { useUpdateConceptType } from '@pages/foundation/data/concepts/concept-types'
import { useTranslation } from '@pages/foundation/texts/translate'
import { RowNameField } from '@pages/workspace/names/row-name-field'
import { memo } from 'react'
import {
  type ItemRowProps,
  isDrawnAlike,
  isWordCountDecidedAbove,
  keyOfItem,
} from '../tree/item-tree'
import { TreeBranch } from '../tree/tree-branch'
import type { TreePlace } from '../tree/tree-item'
import { ConceptItemRow } from './concept-item-row'
import { useConceptTree } from './concept-tree-context'
import type { ConceptTreeItem, TypeItem } from './concept-tree-items'
import { TypeRow } from './type-row'

/** A type or concept in the tree, with its lines. */
export const ConceptTreeRow = memo(function ConceptTreeRow(props: ItemRowProps<ConceptTreeItem>) {
  const { row, isDropPlace, pathShare, isTabStop, isRenaming } = props
  const { item } = row
  const { t } = useTranslation()
  const { colors, listStyle, areAllExcluded } = useConceptTree()
  // The tree groups items by type id, so a parent is a type; at the top level there is none.
  const parent = row.parent?.item as TypeItem | undefined
  // A concept borrows the colour of its parent type. At the top level it has no type and takes the
  // plain foreground colour.
  const type = item.itemType === 'concept-type' ? item : parent
  // The exclusion of all concepts is checked first, so its text wins when a parent type decides as
  // well. Undefined leaves the choice to the row itself.
  const lockedReason = areAllExcluded
    ? t('sidebar.items.wordCountExclusionLockedByAllConcepts')
    : isWordCountDecidedAbove(row)
      ? t('sidebar.items.wordCountExclusionLockedByParentType')
      : undefined
  const place: TreePlace = {
    row,
    isOpenPage: pathShare === 'open',
    isTabStop,
    nameField: isRenaming ? <ItemNameField item={item} /> : undefined,
  }
  return (
    <TreeBranch
      row={row}
      pathShare={pathShare}
      colorsOf={above =>
        colors.lines(above?.item as TypeItem | undefined, listStyle === 'colorful')
      }
      iconColor={type ? colors.own(type) : 'var(--foreground)'}
    >
      {item.itemType === 'concept-type' ? (
        <TypeRow {...place} type={item} isDropPlace={isDropPlace} lockedReason={lockedReason} />
      ) : (
        <ConceptItemRow {...place} concept={item} type={parent} lockedReason={lockedReason} />
      )}
    </TreeBranch>
  )
}, isDrawnAlike)

/**
 * Mounted only during a rename, so other rows do not set up these mutations.
 */
function ItemNameField({ item }: { readonly item: ConceptTreeItem }) {
  const { t } = useTranslation()
  const { projectId, rename } = useConceptTree()
  const { mutateAsync: updateType } = useUpdateConceptType(projectId)
  const { mutateAsync: renameConcept } = useRenameConcept()
  const { id, itemType } = item
  // A type is saved with a name and a concept with a title. Closing clears the rename key only if
  // it still belongs to this item, so a rename begun meanwhile on another row goes on.
  return (
    <RowNameField
      name={item.name}
      label={t('common.name')}
      onRename={name =>
        itemType === 'concept' ? renameConcept({ id, title: name }) : updateType({ id, name })
      }
      onClose={() => rename(key => (key === keyOfItem(item) ? null : key))}
    />
  )
}
