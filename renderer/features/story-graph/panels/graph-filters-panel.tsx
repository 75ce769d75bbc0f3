/*
 * Edits the search text, the four lists of allowed values and the orphan switch that narrow the
 * graph. Every control goes through `change`, which sends the complete filters to `update`. The
 * number of active filters becomes the panel's status, so the button shows that something is being
 * hidden.
 */
import FilterIcon from '@hugeicons/core-free-icons/FilterIcon'
import {
  InputGroup,
  InputGroupAddon,
  InputGroupInput,
} from '@pages/foundation/kit/fields/input-group'
import { MultiCombobox } from '@pages/foundation/kit/fields/multi-combobox'
import { SwitchRow } from '@pages/foundation/kit/fields/switch-row'
import { Glyph } from '@pages/foundation/kit/glyph'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { GraphFilters } from '@shared/planning/graph-preferences'
import { type GraphGroupOptions, withChosen } from './graph-options'
import { GraphPanel, type PanelProps } from './graph-panel'

/**
 * Holds, in order, the filter field, the key of its choices in `options`, the label and the last
 * part of the placeholder's key. The first two differ: the filter `types` chooses from the options
 * under `type`.
 */
const LISTS = [
  ['types', 'type', 'common.shared.types', 'anyType'],
  [
    'relationshipTypes',
    'relationshipType',
    'graph.preferences.filters.relationshipTypes',
    'anyRelationshipType',
  ],
  ['tags', 'tag', 'common.tags', 'anyTag'],
  ['concepts', 'concept', 'common.concepts', 'anyConcept'],
] as const

/**
 * Counts each chosen value, not each list. A query `elf`, two tags and hidden orphans give 1 + 2 +
 * 1 = 4; a query of blanks counts as none.
 */
const countActive = (filters: GraphFilters) =>
  LISTS.reduce(
    (count, [field]) => count + filters[field].length,
    Number(filters.query.trim() !== '') + Number(!filters.showOrphans),
  )

type FiltersPanelProps = PanelProps & { readonly options: GraphGroupOptions }

export function GraphFiltersPanel({
  preferences: { filters },
  update,
  options,
}: FiltersPanelProps) {
  const { t } = useTranslation()
  // `filters` is a single field of the settings, so a patch must carry the untouched filters too;
  // sending only the changed one would leave the object incomplete.
  const change = (fields: Partial<GraphFilters>) => update({ filters: { ...filters, ...fields } })
  const count = countActive(filters)
  return (
    <GraphPanel
      icon={FilterIcon}
      title={t('graph.preferences.filters.title')}
      status={count > 0 ? t('graph.preferences.filters.activeCount', { count }) : undefined}
    >
      <InputGroup>
        {/* Uncontrolled: the cached value updates a moment after the key, which would move the caret. */}
        <InputGroupInput
          defaultValue={filters.query}
          aria-label={t('common.search')}
          placeholder={t('graph.preferences.filters.searchPlaceholder')}
          onChange={event => change({ query: event.target.value })}
        />
        <InputGroupAddon>
          <Glyph name="search" />
        </InputGroupAddon>
      </InputGroup>
      {LISTS.map(([field, choices, label, placeholder]) => (
        <div key={field} className="grid gap-1">
          <span className="text-xs text-muted-foreground">{t(label)}</span>
          <MultiCombobox
            multiple
            aria-label={t(label)}
            placeholder={t(`graph.preferences.filters.${placeholder}`)}
            options={withChosen(options[choices], filters[field])}
            values={filters[field]}
            onValuesChange={values => change({ [field]: values.map(String) })}
          />
        </div>
      ))}
      <SwitchRow
        label={t('graph.preferences.filters.orphans')}
        checked={filters.showOrphans}
        onChange={showOrphans => change({ showOrphans })}
      />
    </GraphPanel>
  )
}
