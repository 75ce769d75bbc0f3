import {
  type LabelledEntity,
  useEntityLabels,
  useReorderEntityLabels,
  useToggleEntityLabel,
} from '@pages/foundation/data/labels/entity-labels'
import { mergeClassNames } from '@pages/foundation/kit/class-names'
import { InlineLoadFailure } from '@pages/foundation/kit/loading/inline-load-failure'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useState } from 'react'
import { TagPickerButton } from './compact-tag-list'
import { CreateTagDialog, EditTagDialog } from './dialogs/lazy-tag-dialogs'
import type { Tag } from './tag'
import { TagBadge } from './tag-badge'
import { TagChip } from './tag-chip'

type TagRowLook = Pick<LabelledEntity, 'projectId' | 'entityType'> & {
  readonly readonly?: boolean
  readonly size?: 'xs' | 'sm'
  /** The add button shows only its icon. */
  readonly noLabel?: boolean
  readonly className?: string
}

type TagManagerProps = TagRowLook &
  LabelledEntity & {
    /** The entity's tags where the caller has them; they are fetched otherwise. */
    readonly labels?: readonly Tag[]
  }

/** The tags of one entity: add, create, edit, reorder and remove them. */
export function TagManager({ labels, ...props }: TagManagerProps) {
  const { projectId, entityType, entityId } = props
  const entity = { projectId, entityType, entityId }
  const { t } = useTranslation()
  const query = useEntityLabels(entity, !labels)
  const toggle = useToggleEntityLabel(entity)
  const { mutate: reorder } = useReorderEntityLabels()
  if (query.isLoadingError)
    return <InlineLoadFailure queries={[query]} text={t('tags.loadFailed')} />
  return (
    <TagRow
      {...props}
      tags={labels ?? query.data ?? []}
      onToggle={toggle}
      onReorder={labelIds => reorder({ ...entity, labelIds })}
    />
  )
}

type TagRowProps = TagRowLook & {
  readonly tags: readonly Tag[]
  readonly onToggle: (id: number, isSelected: boolean) => void
  readonly onReorder: (ids: number[]) => void
}

function TagRow({ tags, onToggle, onReorder, ...look }: TagRowProps) {
  const { t } = useTranslation()
  const { projectId, entityType, readonly, size = 'sm', noLabel, className } = look
  const [newName, setNewName] = useState<string | null>(null)
  const [editedId, setEditedId] = useState<number | null>(null)
  const ids = tags.map(({ id }) => id)
  return (
    <div className={mergeClassNames('tag-row', className)} data-size={size}>
      {tags.map((tag, index) =>
        readonly ? (
          <TagBadge key={tag.id} name={tag.name} color={tag.color} />
        ) : (
          <TagChip
            key={tag.id}
            tag={tag}
            index={index}
            isLast={index === tags.length - 1}
            onMove={to => onReorder(ids.toSpliced(index, 1).toSpliced(to, 0, tag.id))}
            onEdit={() => setEditedId(tag.id)}
            onRemove={() => onToggle(tag.id, true)}
          />
        ),
      )}
      {!readonly && (
        <TagPickerButton
          projectId={projectId}
          entityType={entityType}
          ariaLabel={t('tags.addTag')}
          label={noLabel || tags.length > 0 ? undefined : t('tags.addTag')}
          selectedLabelIds={ids}
          onToggleLabel={onToggle}
          onCreateTag={setNewName}
        />
      )}
      {newName !== null && (
        <CreateTagDialog
          projectId={projectId}
          initialName={newName}
          onCreated={({ id }) => onToggle(id, false)}
          onClose={() => setNewName(null)}
        />
      )}
      {editedId !== null && (
        <EditTagDialog projectId={projectId} labelId={editedId} onClose={() => setEditedId(null)} />
      )}
    </div>
  )
}
