import { useEditKanbanColumn } from '@pages/foundation/data/kanban/kanban'
import { Button } from '@pages/foundation/kit/button'
import { ColorPickerBar } from '@pages/foundation/kit/color/color-picker-bar'
import { Glyph } from '@pages/foundation/kit/glyph'
import { attempt } from '@pages/foundation/kit/popups/report-failure'
import { toast } from '@pages/foundation/kit/popups/toast'
import { useTranslation } from '@pages/foundation/texts/translate'
import { InlineEditInput } from '@pages/workspace/names/inline-edit-input'
import { useNewNameField } from '@pages/workspace/names/new-name-field'
import { DEFAULT_LABEL_COLOR } from '@shared/labels/label-record'
import type { KanbanColumn } from '@shared/planning/kanban-board'
import { isNameTakenError } from '@shared/storage/constraint-failures'
import { messageOf } from '@shared/utils/message-of'
import { useBoard } from '../board-context'
import { ColumnAddMenu } from './column-add-menu'

type ColumnHeaderProps = {
  readonly column: KanbanColumn
  readonly isNew: boolean
  readonly onAddNote: () => void
}

export function ColumnHeader({ column, isNew, onAddNote }: ColumnHeaderProps) {
  const { t } = useTranslation()
  const { labelId, labelName: name } = column
  const edit = useEditKanbanColumn(useBoard().projectId)
  const nameField = useNewNameField(isNew)
  const recolor = (color: string | null) =>
    attempt(() => edit({ labelId, color }), t('kanban.columns.recolorFailed'))
  const rename = async (name: string) => {
    try {
      await edit({ labelId, name })
      return true
    } catch (error) {
      toast.error(t('kanban.columns.renameFailed'), { description: messageOf(error) })
      // the name of another column is nothing to keep in the field
      return isNameTakenError(error)
    }
  }
  return (
    <div className="kanban-column-header">
      <ColorPickerBar
        value={column.color}
        defaultColor={DEFAULT_LABEL_COLOR}
        label={t('kanban.settings.setColumnColor', { name })}
        onChange={recolor}
        onReset={() => recolor(null)}
      />
      <h2 className="flex min-w-0">
        <InlineEditInput
          ref={nameField}
          value={name}
          title={name}
          aria-label={t('kanban.columns.name')}
          onSave={rename}
          className="min-w-8 truncate rounded-sm px-1 font-semibold field-sizing-content hover:bg-(--wash)"
        />
      </h2>
      <span className="ms-1 me-auto text-xs tabular-nums opacity-70">{column.cards.length}</span>
      <ColumnAddMenu
        column={column}
        onAddNote={onAddNote}
        trigger={
          <Button
            variant="ghost"
            size="iconXs"
            className="text-inherit"
            tooltip={t('kanban.columns.addIn', { name })}
          >
            <Glyph name="plus" />
          </Button>
        }
      />
    </div>
  )
}
