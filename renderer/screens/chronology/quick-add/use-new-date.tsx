import { type DateType, DateTypeToggle } from '@pages/features/dates/date-type-toggle'
import {
  type DateRangeValue,
  type PickedDate,
  toDateRangeFields,
  toDateRangeValue,
} from '@pages/features/dates/date-values'
import { anchorLabel } from '@pages/features/dates/relative/anchor-menu'
import { RelativeDateEditor } from '@pages/features/dates/relative-date-editor'
import { TimelineDatePicker } from '@pages/features/dates/timeline-date-picker'
import { useProjectRelativeDateCandidates } from '@pages/foundation/data/attributes/attribute-dates'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { RelativeDateExpression } from '@shared/concepts/attribute-dates'
import { useState } from 'react'

const NEW_EXPRESSION: RelativeDateExpression = {
  relative_source_attribute_id: null,
  relative_source_endpoint: 'start',
  relative_direction: 'after',
  relative_duration: { days: 1 },
}

/** A date that is not stored yet: its picker, and its attribute fields once it is complete. */
export function useNewDate(projectId: number, initial: PickedDate | null) {
  const { t } = useTranslation()
  const [type, setType] = useState<DateType>('absolute')
  const [range, setRange] = useState<DateRangeValue>(
    initial ? { start: initial, end: null } : toDateRangeValue(),
  )
  const [expression, setExpression] = useState(NEW_EXPRESSION)
  const isRelative = type === 'relative'
  const candidates = useProjectRelativeDateCandidates(projectId, isRelative)
  const anchor = candidates.find(({ id }) => id === expression.relative_source_attribute_id)

  const editor = (
    <RelativeDateEditor
      {...{ projectId, candidates }}
      attributeId={-1}
      duration={expression.relative_duration!}
      direction={expression.relative_direction!}
      sourceAttributeId={expression.relative_source_attribute_id}
      sourceEndpoint={expression.relative_source_endpoint!}
      onSave={changes => setExpression(current => ({ ...current, ...changes }))}
      onDateTypeChange={setType}
    />
  )
  const picker = (
    <TimelineDatePicker
      projectId={projectId}
      selectionMode="range"
      buttonTestId="chronology-new-date-picker"
      placeholder={
        isRelative
          ? `${t('concept.attributes.relativeDate')} · ${anchorLabel(anchor)}`
          : t('concept.attributes.datePlaceholder')
      }
      value={isRelative ? null : range}
      onValueChange={setRange}
      calendarFooter={<DateTypeToggle value="absolute" onValueChange={setType} />}
      popoverView={isRelative && editor}
    />
  )
  const isComplete = isRelative ? anchor !== undefined : range.start.year !== null
  return {
    picker,
    fields: isComplete ? (isRelative ? expression : toDateRangeFields(range)) : null,
  }
}
