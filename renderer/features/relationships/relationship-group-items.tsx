import type { Relationship } from '@pages/foundation/data/relationships/relationships'
import { Button } from '@pages/foundation/kit/button'
import { GroupedSortableList } from '@pages/foundation/kit/sections/grouped-sortable-list'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { DocumentOwner } from '@shared/documents/document-owner'
import { type ReactNode, useState } from 'react'
import type { RelationshipGroup } from './relationship-groups'
import { otherEnd } from './relationship-row'

/** More draggable rows would delay the opening of the page. */
const MOST_AT_FIRST = 40

type Props = {
  readonly group: RelationshipGroup
  readonly entity: DocumentOwner | null
  readonly renderRow: (relationship: Relationship) => ReactNode
  readonly onReorder?: (relationshipIds: readonly number[]) => void
}

/** The relationships of one group; those of a long one on request. */
export function RelationshipGroupItems({ group, entity, renderRow, onReorder }: Props) {
  const { t } = useTranslation()
  const [isWhole, setIsWhole] = useState(false)
  const { id, relationships } = group
  const shown = isWhole ? relationships : relationships.slice(0, MOST_AT_FIRST)
  const rest = relationships.slice(shown.length)
  return (
    <div className="min-w-0">
      {onReorder && relationships.length > 1 ? (
        <GroupedSortableList
          items={shown}
          dragMode="row"
          dragExcludeSelector=".relationship-group > button"
          dragHandleAriaLabel={t('relationships.reorderItem')}
          nameOf={relationship => otherEnd(relationship, entity).name}
          dropZoneIdPrefix={`relationship-item-${id}`}
          getRowGroupId={() => id}
          onReorder={ids => onReorder([...ids, ...rest.map(relationship => relationship.id)])}
          renderItem={renderRow}
        />
      ) : (
        shown.map(renderRow)
      )}
      {rest.length > 0 && (
        <Button variant="ghost" size="xs" onClick={() => setIsWhole(true)}>
          {t('relationships.showMore', { count: rest.length })}
        </Button>
      )}
    </div>
  )
}
