import { colorForSurface, useSurface } from '@pages/foundation/concepts/concept-style'
import type { RelationshipType } from '@pages/foundation/data/relationships/relationship-types'
import {
  type Relationship,
  type RelationshipOrder,
  type Reordering,
  useDeleteRelationship,
} from '@pages/foundation/data/relationships/relationships'
import { renderIconByName } from '@pages/foundation/icons/icon'
import { DeleteConfirmDialog } from '@pages/foundation/kit/popups/delete-confirm-dialog'
import { reportFailure } from '@pages/foundation/kit/popups/report-failure'
import { GroupedSortableList } from '@pages/foundation/kit/sections/grouped-sortable-list'
import { useTranslation } from '@pages/foundation/texts/translate'
import { type DocumentOwner, documentKey } from '@shared/documents/document-owner'
import { useState } from 'react'
import { RelationshipFormDialog } from './form/relationship-form-dialog'
import { RelationshipGroupItems } from './relationship-group-items'
import { groupRelationshipsByType, type RelationshipGroup } from './relationship-groups'
import { otherEnd, RelationshipRow } from './relationship-row'
import { RelationshipTypeDialog } from './relationship-type-dialog'
import './relationships.css'

type Props = {
  readonly projectId: number
  readonly relationships: readonly Relationship[]
  readonly types: readonly RelationshipType[]
  /** Null for a collection that belongs to no single entity. */
  readonly entity: DocumentOwner | null
  /** By `documentKey` of the other end. */
  readonly mentionCounts?: ReadonlyMap<string, number>
  readonly order?: RelationshipOrder
  /** Without it nothing can be dragged. */
  readonly onReorder?: (order: Reordering) => void
}

/** Relationships by type and side, on a side panel. */
export function RelationshipGroupList({
  projectId,
  entity,
  mentionCounts,
  onReorder,
  ...props
}: Props) {
  const { t } = useTranslation()
  const surface = useSurface('secondary-sidebar')
  const [editedType, setEditedType] = useState<RelationshipType | null>(null)
  const [edited, setEdited] = useState<Relationship | null>(null)
  const [toDelete, setToDelete] = useState<Relationship | null>(null)
  const { mutate: remove, isPending } = useDeleteRelationship(projectId)
  const groups = groupRelationshipsByType(props.relationships, props.types, entity, props.order)

  const renderRow = (relationship: Relationship) => (
    <RelationshipRow
      key={relationship.id}
      {...{ relationship, entity, surface }}
      mentionCount={mentionCounts?.get(documentKey(otherEnd(relationship, entity)))}
      onEdit={() => setEdited(relationship)}
      onDelete={() => setToDelete(relationship)}
    />
  )
  const renderGroup = (group: RelationshipGroup) => (
    <div
      key={group.id}
      className="relationship-group named-values"
      data-stacked={!entity || undefined}
    >
      <button
        type="button"
        title={`${group.label}\n${t('relationships.editTypeHint')}`}
        style={{ color: colorForSurface(group.type.color, surface) }}
        onClick={() => setEditedType(group.type)}
      >
        {renderIconByName(group.type.icon, { size: 14, strokeWidth: 1.5 })}
        <span className="truncate">{group.label}</span>
      </button>
      <RelationshipGroupItems
        group={group}
        entity={entity}
        renderRow={renderRow}
        onReorder={
          onReorder && (relationshipIds => onReorder({ groupKey: group.id, relationshipIds }))
        }
      />
    </div>
  )
  return (
    <>
      {onReorder ? (
        <GroupedSortableList
          items={groups}
          dragMode="row"
          dragHandleAriaLabel={t('relationships.reorderGroup')}
          nameOf={({ label }) => label}
          dropZoneIdPrefix="relationship-group"
          onReorder={groupKeys => onReorder({ groupKeys })}
          renderItem={renderGroup}
        />
      ) : (
        groups.map(renderGroup)
      )}
      {editedType && (
        <RelationshipTypeDialog
          projectId={projectId}
          type={editedType}
          onClose={() => setEditedType(null)}
        />
      )}
      {edited && (
        <RelationshipFormDialog
          projectId={projectId}
          subject={{ relationship: edited }}
          onClose={() => setEdited(null)}
        />
      )}
      {toDelete && (
        <DeleteConfirmDialog
          open
          onOpenChange={() => setToDelete(null)}
          title={t('relationships.deleteTitle')}
          description={t('relationships.deleteWithDescription', {
            name: otherEnd(toDelete, entity).name,
          })}
          loading={isPending}
          onConfirm={() =>
            remove(toDelete.id, { onSuccess: () => setToDelete(null), onError: reportFailure })
          }
        />
      )}
    </>
  )
}
