/*
 * Draws the head and the rows of the tag settings table, whose rows can be dragged into another
 * order. Each row registers with dnd-kit under its tag's id and moves by the transform it gets
 * back; the new order itself is not stored here. Editing and deleting are likewise only reported
 * through callbacks. Head and rows share a column layout, so a change to one has to be made in the
 * other.
 */
import { useSortable } from '@dnd-kit/sortable'
import { CSS } from '@dnd-kit/utilities'
import Delete02Icon from '@hugeicons/core-free-icons/Delete02Icon'
import DragDropVerticalIcon from '@hugeicons/core-free-icons/DragDropVerticalIcon'
import PencilEdit02Icon from '@hugeicons/core-free-icons/PencilEdit02Icon'
import { TagSquare } from '@pages/features/tags/tag-badge'
import { formatRelativeTime } from '@pages/foundation/format/dates'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { Button } from '@pages/foundation/kit/button'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { LabelRecord } from '@shared/labels/label-record'

/**
 * The scope and created columns disappear in a narrow "tags" container. The row's cells carry the
 * same hiding classes, and if the two differ, cells end up under the wrong headings.
 */
export function TagSettingsHead() {
  const { t } = useTranslation()
  return (
    <thead>
      <tr className="h-9 border-b border-border text-xs text-muted-foreground *:text-start *:font-normal">
        <th className="w-16 ps-1.5">{t('tags.settings.order')}</th>
        <th>{t('common.name')}</th>
        <th className="w-16">{t('tags.settings.usage')}</th>
        <th className="@max-sm/tags:hidden">{t('common.shared.scope')}</th>
        <th className="w-32 @max-xl/tags:hidden">{t('common.shared.created')}</th>
        <th className="w-14">
          <span className="sr-only">{t('common.actions')}</span>
        </th>
      </tr>
    </thead>
  )
}

type TagSettingsRowProps = {
  readonly label: LabelRecord
  /** The tag's place among all tags, also while the table is filtered. */
  readonly absoluteIndex: number
  /**
   * When left out, the cell stays empty, whereas 0 is shown as a number.
   */
  readonly usageCount?: number
  readonly onEdit: () => void
  readonly onDelete: () => void
}

/**
 * The two callbacks are gathered in `on`. The shown position is absoluteIndex plus one, so the
 * first tag reads 1.
 */
export function TagSettingsRow({ label, absoluteIndex, usageCount, ...on }: TagSettingsRowProps) {
  const { t } = useTranslation()
  const { id, name, color } = label
  // useSortable works only inside a SortableContext, and the id must be among that context's
  // items. What remains in `sortable` are the refs, attributes and listeners for the row and its
  // handle.
  const { transform, transition, isDragging, ...sortable } = useSortable({ id })
  const scopeText = label.scopes.map(scope => t(`tags.scopes.${scope}`)).join(', ')
  // The whole row is the node that moves, but the listeners sit on the handle button alone, so the
  // text and the other buttons don't start a drag. On that button, aria-roledescription has to
  // follow the spread attributes, because dnd-kit supplies an English one that would otherwise win
  // over the translation. CSS.Translate leaves out the scaling part of the transform, so a row
  // isn't stretched while it moves. The raised z-index keeps the dragged row above its neighbours.
  return (
    <tr
      ref={sortable.setNodeRef}
      data-testid={`tag-settings-item-${id}`}
      className={`h-9 border-b border-border ${isDragging ? 'relative z-10 bg-muted shadow-md' : ''}`}
      style={{ transform: CSS.Translate.toString(transform), transition }}
    >
      <td>
        <span className="flex items-center gap-1 text-muted-foreground tabular-nums">
          <Button
            ref={sortable.setActivatorNodeRef}
            variant="ghost"
            size="iconXs"
            className="cursor-grab"
            data-testid={`tag-settings-drag-handle-${id}`}
            aria-label={t('tags.dragHandle', { name })}
            {...sortable.attributes}
            aria-roledescription={t('ui.sortable.item')}
            {...sortable.listeners}
          >
            <LineIcon icon={DragDropVerticalIcon} size={14} />
          </Button>
          <span data-testid={`tag-settings-order-${id}`}>{absoluteIndex + 1}</span>
        </span>
      </td>
      <td>
        <span className="flex items-center gap-2 pe-4" title={name}>
          <TagSquare name={name} color={color} />
          <span className="truncate">{name}</span>
        </span>
      </td>
      <td className="tabular-nums">{usageCount}</td>
      <td className="truncate pe-4 text-muted-foreground @max-sm/tags:hidden" title={scopeText}>
        {scopeText}
      </td>
      <td className="truncate text-muted-foreground @max-xl/tags:hidden">
        {formatRelativeTime(label.created_at)}
      </td>
      <td>
        <span className="flex justify-end gap-1">
          <Button
            variant="ghost"
            size="iconXs"
            tooltip={t('common.edit')}
            aria-label={t('common.shared.actionOn', { action: t('common.edit'), name })}
            onClick={on.onEdit}
          >
            <LineIcon icon={PencilEdit02Icon} size={14} />
          </Button>
          <Button
            variant="ghost"
            size="iconXs"
            className="hover:text-destructive"
            tooltip={t('tags.deleteAria', { name })}
            onClick={on.onDelete}
          >
            <LineIcon icon={Delete02Icon} size={14} />
          </Button>
        </span>
      </td>
    </tr>
  )
}
