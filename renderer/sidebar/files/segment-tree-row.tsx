import File02Icon from '@hugeicons/core-free-icons/File02Icon'
import { useDuplicateEntity } from '@pages/features/documents/use-duplicate-entity'
import { useDeleteSegment } from '@pages/features/segments/use-delete-segment'
import { useRenameSegment } from '@pages/features/segments/use-rename-segment'
import { useUpdateSegment } from '@pages/features/segments/use-update-segment'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { attempt } from '@pages/foundation/kit/popups/report-failure'
import { useTranslation } from '@pages/foundation/texts/translate'
import { exclusionsOf } from '../menus/exclusions'
import type { MenuOpenState } from '../menus/menu-open-state'
import { SidebarItemActionsMenu } from '../menus/sidebar-item-actions-menu'
import { SidebarEntityRow } from '../tree/sidebar-entity-row'
import type { TreePlace } from '../tree/tree-item'
import type { SegmentItem } from './file-tree-items'

type SegmentTreeRowProps = TreePlace & {
  readonly segment: SegmentItem
  readonly contentColor?: string
  readonly isPreviewed: boolean
  /** Of the manuscript that it is the contents page of: there may be several. */
  readonly manuscriptName?: string
  /** Why the word count is decided by a folder above; absent when it is not. */
  readonly wordCountExclusionLockedReason?: string
}

export function SegmentTreeRow({
  segment,
  wordCountExclusionLockedReason,
  ...row
}: SegmentTreeRowProps) {
  const { t } = useTranslation()
  const isExcluded = segment.exclude_from_word_count === 1 && !wordCountExclusionLockedReason
  return (
    <SidebarEntityRow
      {...row}
      type="segment"
      id={segment.id}
      name={segment.name}
      typeName={t('sidebar.items.types.segment')}
      icon={<LineIcon icon={File02Icon} />}
      labels={segment.labels}
      hasAlternateBranches={segment.hasAlternateBranches}
      readonly={segment.readonly === 1}
      isExcludedFromWordCount={isExcluded}
      isExcludedFromOutline={segment.exclude_from_outline === 1}
      renderActions={menu => (
        <SegmentRowActions
          segment={segment}
          menu={menu}
          wordCountExclusionLockedReason={wordCountExclusionLockedReason}
        />
      )}
    />
  )
}

type SegmentRowActionsProps = Pick<
  SegmentTreeRowProps,
  'segment' | 'wordCountExclusionLockedReason'
> & { readonly menu: MenuOpenState }

function SegmentRowActions({
  segment,
  menu,
  wordCountExclusionLockedReason,
}: SegmentRowActionsProps) {
  const { t } = useTranslation()
  const { id, name, project_id } = segment
  const { mutateAsync: rename } = useRenameSegment()
  const { mutate: duplicate, isDuplicating } = useDuplicateEntity('segment', id)
  const { mutateAsync: remove } = useDeleteSegment()
  const { mutateAsync: update } = useUpdateSegment()
  return (
    <SidebarItemActionsMenu
      {...menu}
      {...exclusionsOf(segment, fields => attempt(() => update({ id, ...fields })))}
      wordCountExclusionLockedReason={wordCountExclusionLockedReason}
      tagged={{ entityType: 'segment', entityId: id }}
      currentName={name}
      onRename={title => rename({ id, title })}
      onDuplicate={duplicate}
      isDuplicating={isDuplicating}
      deleteLabel={t('common.shared.deleteCount', { name })}
      onDelete={() => attempt(() => remove({ id, project_id }))}
    />
  )
}
