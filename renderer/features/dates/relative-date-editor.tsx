/*
 * Edits a date that is defined by its distance from another date: how long, before or after, and
 * from which anchor. It keeps no state of its own: each control reports its change through
 * `onSave`, and the new values come back as props. A preview at the top shows the expression and
 * its resolved date, and a toggle at the bottom switches to another type of date.
 */
import Link01Icon from '@hugeicons/core-free-icons/Link01Icon'
import type { RelativeDateCandidate } from '@pages/foundation/data/attributes/attribute-dates'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { Captioned } from '@pages/foundation/kit/captioned'
import { SegmentedControl } from '@pages/foundation/kit/fields/segmented-control'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { RelativeShift } from '@shared/calendar/shift-date'
import type { RelativeDateExpression } from '@shared/concepts/attribute-dates'
import type { DateValue } from '@shared/concepts/date-values'
import { type DateType, DateTypeToggle } from './date-type-toggle'
import { AnchorMenu, anchorLabel } from './relative/anchor-menu'
import { DurationFields } from './relative/duration-fields'
import { RelativeDatePreview } from './relative/relative-date-preview'

/**
 * `duration` and `direction` come in through `RelativeShift`.
 */
type RelativeDateEditorProps = RelativeShift & {
  readonly projectId: number
  /** The date being edited, which can't be its own anchor; -1 for a new one. */
  readonly attributeId: number
  /**
   * May contain the date being edited, which is taken out before the menu gets the list.
   */
  readonly candidates: readonly RelativeDateCandidate[]
  /**
   * Without an id, or with one that no candidate has, the editor shows no anchor and hides the
   * choice of its endpoint.
   */
  readonly sourceAttributeId?: number | null
  readonly sourceEndpoint: 'start' | 'end'
  /** The date as the main process resolved it. */
  readonly resolvedPreview?: DateValue | null
  /** Gets only the fields that changed; the host merges them into the expression. */
  readonly onSave: (changes: Partial<RelativeDateExpression>) => void
  /**
   * Switching the type is left to the host; nothing is saved here when it happens.
   */
  readonly onDateTypeChange: (type: DateType) => void
}

/** The date picker's `popoverView` while a date counts from another one. */
export function RelativeDateEditor(props: RelativeDateEditorProps) {
  const { projectId, candidates, duration, direction, sourceEndpoint, onSave } = props
  const { t } = useTranslation()
  // Searched in the full list, not in the filtered one that the menu offers.
  const anchor = candidates.find(candidate => candidate.id === props.sourceAttributeId)
  // Sends all four fields, unlike the other controls, which send one each. The saved expression is
  // thus complete even if no anchor was set before. An anchor without an end can only be counted
  // from its start, so an endpoint of 'end' is replaced: moving from a date with an end to one
  // without saves 'start'.
  const chooseAnchor = (candidate: RelativeDateCandidate) =>
    onSave({
      relative_source_attribute_id: candidate.id,
      relative_source_endpoint: candidate.has_end ? sourceEndpoint : 'start',
      relative_direction: direction,
      relative_duration: duration,
    })
  // The endpoint control shows only for an anchor with an end. Its condition is written with `? …
  // : null` because `has_end` can be the number 0, which React would print as text after `&&`. The
  // controls show the values from the props, so a change is visible only once the host has taken
  // it over.
  return (
    <div className="w-96 max-w-full">
      <div className="grid grid-cols-1 gap-3 p-3">
        <h3 className="flex items-center gap-2 font-semibold">
          <LineIcon icon={Link01Icon} />
          {t('timeSystem.relativeDate.title')}
        </h3>
        <RelativeDatePreview
          {...{ projectId, duration, direction }}
          source={anchorLabel(anchor, t)}
          resolved={props.resolvedPreview}
        />
        <DurationFields
          duration={duration}
          onSave={relative_duration => onSave({ relative_duration })}
        />
        <div className="grid grid-cols-[auto_minmax(0,1fr)] gap-2">
          <Captioned caption={t('timeSystem.relativeDate.direction')}>
            <SegmentedControl
              aria-label={t('timeSystem.relativeDate.direction')}
              options={(['before', 'after'] as const).map(value => ({
                value,
                label: t(`timeSystem.relativeDate.directions.${value}`),
              }))}
              value={direction}
              onValueChange={relative_direction => onSave({ relative_direction })}
            />
          </Captioned>
          <Captioned caption={t('timeSystem.relativeDate.relativeTo')}>
            <AnchorMenu
              projectId={projectId}
              anchor={anchor}
              candidates={candidates.filter(candidate => candidate.id !== props.attributeId)}
              onChoose={chooseAnchor}
            />
          </Captioned>
        </div>
        {anchor?.has_end ? (
          <Captioned caption={t('timeSystem.relativeDate.anchorDate')}>
            <SegmentedControl
              aria-label={t('timeSystem.relativeDate.anchorEndpoint')}
              className="w-fit"
              options={(['start', 'end'] as const).map(value => ({
                value,
                label: t(`timeSystem.relativeDate.endpoints.${value}`),
              }))}
              value={sourceEndpoint}
              onValueChange={relative_source_endpoint => onSave({ relative_source_endpoint })}
            />
          </Captioned>
        ) : null}
      </div>
      <div className="border-border border-t p-2">
        <DateTypeToggle value="relative" onValueChange={props.onDateTypeChange} />
      </div>
    </div>
  )
}
