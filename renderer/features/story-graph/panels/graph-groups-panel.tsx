/*
 * Manages the coloured groups that concepts are sorted into. The panel owns the list operations
 * and writes each result through `update`, while a card only reports changed fields of its own
 * group. Whether a card is open is local state and isn't saved with the preferences. The order of
 * the groups matters, since a concept goes to the first one that it matches.
 */
import ChartBubble02Icon from '@hugeicons/core-free-icons/ChartBubble02Icon'
import Delete02Icon from '@hugeicons/core-free-icons/Delete02Icon'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { Button } from '@pages/foundation/kit/button'
import { ColorPickerButton } from '@pages/foundation/kit/color/color-picker-button'
import { Input } from '@pages/foundation/kit/fields/input'
import { MultiCombobox } from '@pages/foundation/kit/fields/multi-combobox'
import { SegmentedControl } from '@pages/foundation/kit/fields/segmented-control'
import { Glyph } from '@pages/foundation/kit/glyph'
import { useTranslation } from '@pages/foundation/texts/translate'
import {
  DEFAULT_GRAPH_GROUP_COLOR,
  DEFAULT_GRAPH_GROUP_FORCES,
  GRAPH_MATCHER_KEYS,
  type GraphGroup,
} from '@shared/planning/graph-preferences'
import { useState } from 'react'
import { type GraphGroupOptions, withChosen } from './graph-options'
import { GraphPanel, type PanelProps } from './graph-panel'

type GroupsPanelProps = PanelProps & { readonly options: GraphGroupOptions }

export function GraphGroupsPanel({ preferences, update, options }: GroupsPanelProps) {
  const { t } = useTranslation()
  const { groups, groupHostilities } = preferences
  // Keyed by group id; a group without an entry is closed.
  const [expanded, setExpanded] = useState<Readonly<Record<string, boolean>>>({})

  const add = () => {
    // The id ties together the group, its card, its expanded state and its hostilities, so it has
    // to stay the same when the group is renamed.
    const id = `group-${Date.now()}`
    const look = { name: t('common.shared.newGroup'), color: DEFAULT_GRAPH_GROUP_COLOR }
    // With an empty value the group has no members until the writer chooses one. `as const` keeps
    // `type` a literal, as a matcher key must be.
    const matcher = { matcherKey: 'type', matcherValue: '', query: '' } as const
    // Added at the end, so an earlier group that matches too takes precedence, unless the new
    // group names the type, tag or name exactly.
    update({ groups: [...groups, { id, ...look, ...matcher, forces: DEFAULT_GRAPH_GROUP_FORCES }] })
    // Opens the new card, because the matcher can only be chosen in its details.
    setExpanded({ ...expanded, [id]: true })
  }
  // Replaces the group in its place; moving it could change which group a concept falls into.
  const change = (id: string, fields: Partial<GraphGroup>) =>
    update({ groups: groups.map(group => (group.id === id ? { ...group, ...fields } : group)) })
  // Hostilities refer to groups by id on either side. They go in the same update, so no saved
  // state holds a pair with a missing group.
  const remove = (id: string) =>
    update({
      groups: groups.filter(group => group.id !== id),
      groupHostilities: groupHostilities.filter(
        ({ sourceGroupId, targetGroupId }) => sourceGroupId !== id && targetGroupId !== id,
      ),
    })
  return (
    <GraphPanel icon={ChartBubble02Icon} title={t('graph.preferences.groups.title')}>
      {groups.length === 0 && <p className="empty-state">{t('graph.preferences.groups.empty')}</p>}
      {groups.map(group => (
        <GroupCard
          key={group.id}
          group={group}
          options={options}
          isExpanded={expanded[group.id] ?? false}
          onToggle={() => setExpanded({ ...expanded, [group.id]: !expanded[group.id] })}
          onChange={fields => change(group.id, fields)}
          onDelete={() => remove(group.id)}
        />
      ))}
      <Button variant="secondary" size="sm" onClick={add}>
        <Glyph name="plus" />
        {t('common.shared.newGroup')}
      </Button>
    </GraphPanel>
  )
}

type GroupCardProps = {
  readonly group: GraphGroup
  readonly options: GraphGroupOptions
  readonly isExpanded: boolean
  readonly onToggle: () => void
  /**
   * Takes only the fields that change; the panel merges them into the group.
   */
  readonly onChange: (fields: Partial<GraphGroup>) => void
  readonly onDelete: () => void
}

function GroupCard({ group, options, isExpanded, onChange, ...on }: GroupCardProps) {
  const { t } = useTranslation()
  const { matcherKey, matcherValue } = group
  // Keeps `matcherValue` and `query` in step: `Elves` under `type` gives the query `type:Elves`.
  // For an empty value `&&` returns the empty string itself, so no bare `type:` is stored.
  const match = (value: string) =>
    onChange({ matcherValue: value, query: value && `${matcherKey}:${value}` })
  // Changing the matcher key clears the value, as a type name is no sensible tag. The comparison
  // with the current key keeps a repeated choice of the same key from wiping it. A cleared colour
  // falls back to the default.
  return (
    <div className="grid grid-cols-1 gap-1.5">
      <div className="flex items-center gap-1">
        <ColorPickerButton
          compact
          ariaLabel={t('common.shared.color')}
          value={group.color}
          onChange={color => onChange({ color: color || DEFAULT_GRAPH_GROUP_COLOR })}
        />
        <Input
          className="h-7 min-w-0 flex-1"
          defaultValue={group.name}
          aria-label={t('graph.preferences.groups.groupName')}
          onChange={event => onChange({ name: event.target.value })}
        />
        <Button
          variant="ghost"
          size="iconXs"
          tooltip={t('graph.preferences.groups.toggleDetails')}
          aria-expanded={isExpanded}
          onClick={on.onToggle}
        >
          <Glyph name={isExpanded ? 'chevronUp' : 'chevronDown'} />
        </Button>
        <Button
          variant="ghost"
          size="iconXs"
          tooltip={t('graph.preferences.groups.delete')}
          onClick={on.onDelete}
        >
          <LineIcon icon={Delete02Icon} size={14} />
        </Button>
      </div>
      {isExpanded && (
        <div className="flex items-center gap-1">
          <SegmentedControl
            aria-label={t('graph.preferences.groups.matchBy')}
            className="flex-none"
            value={matcherKey}
            options={GRAPH_MATCHER_KEYS.map(value => ({ value, label: t(`common.${value}`) }))}
            onValueChange={key =>
              key !== matcherKey && onChange({ matcherKey: key, matcherValue: '', query: '' })
            }
          />
          <MultiCombobox
            clearable
            className="min-w-0 flex-1"
            placeholder={t('graph.preferences.groups.matchValue')}
            options={withChosen(options[matcherKey], [matcherValue])}
            value={matcherValue}
            onChange={value => match(String(value ?? ''))}
          />
        </div>
      )}
    </div>
  )
}
