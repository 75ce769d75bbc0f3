import SlidersHorizontalIcon from '@hugeicons/core-free-icons/SlidersHorizontalIcon'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { Button } from '@pages/foundation/kit/button'
import {
  SegmentedControl,
  type SegmentedOption,
} from '@pages/foundation/kit/fields/segmented-control'
import { SwitchRow } from '@pages/foundation/kit/fields/switch-row'
import { Popover, PopoverContent, PopoverTrigger } from '@pages/foundation/kit/popups/popover'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useAtom } from 'jotai'
import {
  COLUMN_BORDER_STYLES,
  COLUMN_COLOR_MODES,
  kanbanViewPreferencesAtom,
} from './view-preferences'

const TINTS = [
  [0.06, 'tintSubtle'],
  [0.12, 'tintSoft'],
  [0.2, 'tintRich'],
  [0.32, 'tintBold'],
] as const

export function KanbanViewSettings() {
  const { t } = useTranslation()
  const [view, change] = useAtom(kanbanViewPreferencesAtom)
  const title = t('kanban.settings.ariaLabel')
  return (
    <Popover>
      <PopoverTrigger render={<Button variant="ghost" size="iconSm" tooltip={title} />}>
        <LineIcon icon={SlidersHorizontalIcon} />
      </PopoverTrigger>
      <PopoverContent align="end" aria-label={title} className="w-80 p-4">
        <h2 className="font-semibold">{t('kanban.settings.boardVisibility')}</h2>
        <SwitchRow
          label={t('kanban.settings.showEmptyColumns')}
          checked={view.showEmptyColumns}
          onChange={showEmptyColumns => change({ showEmptyColumns })}
        />
        <SwitchRow
          label={t('kanban.settings.showNestedNotes')}
          help={t('kanban.settings.showNestedNotesHelp')}
          checked={view.showNestedNotes}
          onChange={showNestedNotes => change({ showNestedNotes })}
        />
        <h2 className="mt-2 font-semibold">{t('kanban.settings.columnAppearance')}</h2>
        <Choice
          label={t('kanban.settings.columnBorderStyle')}
          value={view.columnBorderStyle}
          options={COLUMN_BORDER_STYLES.map(value => ({
            value,
            label: t(value === 'none' ? 'common.none' : `common.shared.${value}`),
          }))}
          onValueChange={columnBorderStyle => change({ columnBorderStyle })}
        />
        <Choice
          label={t('kanban.settings.columnColorMode')}
          value={view.columnColorMode}
          options={COLUMN_COLOR_MODES.map(value => ({
            value,
            label: t(`kanban.settings.colorModes.${value}`),
          }))}
          onValueChange={columnColorMode => change({ columnColorMode })}
        />
        {view.columnColorMode === 'tint' && (
          <Choice<number>
            label={t('kanban.settings.columnTintStrength')}
            value={view.columnTintOpacity}
            options={TINTS.map(([value, name]) => ({ value, label: t(`kanban.settings.${name}`) }))}
            onValueChange={columnTintOpacity => change({ columnTintOpacity })}
          />
        )}
      </PopoverContent>
    </Popover>
  )
}

type ChoiceProps<Value> = {
  readonly label: string
  readonly value: Value
  readonly options: readonly SegmentedOption<Value>[]
  readonly onValueChange: (value: Value) => void
}

const Choice = <Value extends string | number>({ label, ...control }: ChoiceProps<Value>) => (
  <div className="grid gap-1">
    {label}
    <SegmentedControl aria-label={label} className="w-full *:flex-1" {...control} />
  </div>
)
