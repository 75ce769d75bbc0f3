/*
 * Shows the switches and sliders for the look of the graph, built from two tables whose field
 * names are also keys of the preferences. A switch saves at once through `update`, while a slider
 * calls `preview` as it moves and `update` when the value is committed. The reset button writes
 * the display defaults and offers an undo.
 */
import InformationCircleIcon from '@hugeicons/core-free-icons/InformationCircleIcon'
import SlidersHorizontalIcon from '@hugeicons/core-free-icons/SlidersHorizontalIcon'
import { pickFields } from '@pages/foundation/data/optimistic-fields'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { Button } from '@pages/foundation/kit/button'
import { RangeInput } from '@pages/foundation/kit/fields/range-input'
import { SwitchRow } from '@pages/foundation/kit/fields/switch-row'
import { toast } from '@pages/foundation/kit/popups/toast'
import { useTranslation } from '@pages/foundation/texts/translate'
import { DEFAULT_GRAPH_PREFERENCES } from '@shared/planning/graph-preferences'
import { GraphPanel, type PanelProps } from './graph-panel'

/**
 * Pairs a boolean preference with the key of its label. `as const` keeps the literal names, so the
 * compiler can check both the preference and the text.
 */
const SWITCHES = [
  ['showAllLabels', 'common.shared.showLabels'],
  ['showConcepts', 'graph.preferences.showConcepts'],
  ['showSegments', 'graph.preferences.showSegments'],
  ['showRelationships', 'graph.preferences.showRelationships'],
  ['showArrows', 'graph.preferences.arrows'],
  ['showImages', 'graph.preferences.showImages'],
  ['showMentions', 'graph.preferences.showMentions'],
  ['animate', 'graph.preferences.animate'],
] as const

/**
 * For a slider whose preference is stored as a share but shown in percent: 0.35 appears as 35, and
 * an input of 35 is stored as 0.35.
 */
const PERCENT = {
  // Rounding hides floating point noise: 0.29 * 100 gives 28.999999999999996, which shows as 29.
  valueToInput: (value: number) => Math.round(value * 100),
  inputToValue: (input: number) => input / 100,
  inputStep: 1,
  suffix: '%',
}

/**
 * The field name also builds the text keys, so a new slider needs a label and the three help texts
 * under `sliderHelp`. `min`, `max` and `step` are in stored units, even where the input shows
 * percent.
 */
const SLIDERS = [
  { field: 'nodeSize', min: 0.5, max: 8, step: 0.1 },
  { field: 'nodeBorderRadius', min: 0, max: 1, step: 0.01, ...PERCENT },
  { field: 'linkThickness', min: 0.2, max: 5, step: 0.1, suffix: 'px' },
  { field: 'centerForce', min: 0, max: 2, step: 0.01 },
  { field: 'repelForce', min: 0, max: 5, step: 0.1 },
  { field: 'chargeDistance', min: 0.2, max: 5, step: 0.1 },
  { field: 'linkForce', min: 0, max: 2, step: 0.05 },
  { field: 'linkDistance', min: 30, max: 800, step: 10 },
] as const

/** Groups and filters are the writer's work, not a look: a reset keeps them. */
const {
  groups: _groups,
  groupHostilities: _hostilities,
  filters: _filters,
  ...DEFAULT_DISPLAY
} = DEFAULT_GRAPH_PREFERENCES

type DisplayPanelProps = PanelProps & { readonly preview: PanelProps['update'] }

export function GraphDisplayPanel({ preferences, update, preview }: DisplayPanelProps) {
  const { t } = useTranslation()
  const reset = () => {
    // Picks only the fields that the reset overwrites, so an undo leaves groups and filters alone,
    // even if they changed in the meantime. Display changes made after the reset are overwritten
    // by it.
    const earlier = pickFields(preferences, Object.keys(DEFAULT_DISPLAY))
    update(DEFAULT_DISPLAY)
    toast.success(t('common.defaultsAreBack'), { undo: () => update(earlier) })
  }
  return (
    <GraphPanel icon={SlidersHorizontalIcon} title={t('graph.preferences.display')}>
      <div className="grid grid-cols-2 gap-x-6 gap-y-1.5">
        {SWITCHES.map(([field, label]) => (
          <SwitchRow
            key={field}
            label={t(label)}
            checked={preferences[field]}
            onChange={isOn => update({ [field]: isOn })}
          />
        ))}
      </div>
      <div className="grid gap-1">
        {SLIDERS.map(({ field, ...range }) => (
          <div key={field} className="flex items-center gap-1">
            <RangeInput
              className="flex-1"
              label={t(`graph.preferences.${field}`)}
              value={preferences[field]}
              onValueChange={value => preview({ [field]: value })}
              onValueCommit={value => update({ [field]: value })}
              {...range}
            />
            <SliderHelp field={field} />
          </div>
        ))}
      </div>
      <Button variant="secondary" size="sm" onClick={reset}>
        {t('graph.preferences.resetDefaults')}
      </Button>
    </GraphPanel>
  )
}

function SliderHelp({ field }: { readonly field: (typeof SLIDERS)[number]['field'] }) {
  const { t } = useTranslation()
  const help = (['title', 'increase', 'decrease'] as const).map(part =>
    t(`graph.preferences.sliderHelp.${field}.${part}`),
  )
  // The same three texts serve twice: joined by spaces as the label, and by line breaks in the
  // tooltip, where `whitespace-pre-line` makes the breaks visible.
  return (
    <Button
      variant="ghost"
      size="iconXs"
      aria-label={help.join(' ')}
      tooltipClassName="whitespace-pre-line"
      tooltip={help.join('\n')}
    >
      <LineIcon icon={InformationCircleIcon} size={14} />
    </Button>
  )
}
