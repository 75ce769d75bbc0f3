import {
  useProjectRelativeDateCandidates,
  useRelativeDateCandidates,
} from '@pages/foundation/data/attributes/attribute-dates'
import type { AttributeData } from '@pages/foundation/data/attributes/attributes'
import { useCalendar } from '@pages/foundation/data/calendar/calendar-queries'
import { useTranslation } from '@pages/foundation/texts/translate'
import { shiftedPoint } from '@shared/calendar/shift-date'
import { toDateRangeFields, toDateRangeValue, toPickedDate } from '@shared/concepts/date-values'
import { type DateType, DateTypeToggle } from '../dates/date-type-toggle'
import { RelativeDateEditor } from '../dates/relative-date-editor'
import { TimelineDatePicker } from '../dates/timeline-date-picker'

type Props = {
  readonly projectId: number
  /** Absent for a date that is not stored yet. */
  readonly attributeId?: number
  readonly value: AttributeData
  readonly dateType: DateType
  readonly onDateTypeChange: (type: DateType) => void
  /** Gets all date fields, or all fields of the expression. */
  readonly onChange: (fields: AttributeData) => void
  readonly buttonTestId?: string
  /** Replaces the look of a field in the side panel. */
  readonly inputClassName?: string
}

/** The date picker of an attribute, which also edits a date that counts from another. */
export function AttributeDateField(given: Props) {
  const { t } = useTranslation()
  const props = { ...given, value: useResolvedDate(given) }
  const { projectId, value, dateType, onDateTypeChange, onChange } = props
  return (
    <TimelineDatePicker
      projectId={projectId}
      selectionMode="range"
      className="min-w-0 flex-1"
      inputClassName={props.inputClassName ?? 'attribute-field'}
      buttonTestId={props.buttonTestId}
      placeholder={t(
        `concept.attributes.${value.relative_source_attribute_id ? 'datePending' : 'datePlaceholder'}`,
      )}
      value={toDateRangeValue(value)}
      onValueChange={range => onChange(toDateRangeFields(range))}
      calendarFooter={<DateTypeToggle value="absolute" onValueChange={onDateTypeChange} />}
      popoverView={dateType === 'relative' ? <ExpressionEditor {...props} /> : undefined}
    />
  )
}

/** Stored dates come resolved. One that is not stored yet is counted from its anchor here. */
function useResolvedDate({ projectId, attributeId, value }: Props): AttributeData {
  const sourceId = attributeId === undefined ? value.relative_source_attribute_id : null
  const anchors = useProjectRelativeDateCandidates(projectId, Boolean(sourceId))
  const { calendar } = useCalendar(projectId)
  const anchor = anchors.find(({ id }) => id === sourceId)
  const { relative_source_endpoint, relative_direction, relative_duration } = value
  const from = toPickedDate(toDateRangeValue(anchor?.date)[relative_source_endpoint ?? 'start'])
  if (!from || !relative_direction || !relative_duration) return value
  const shift = { direction: relative_direction, duration: relative_duration }
  const point = shiftedPoint(from, shift, calendar)
  if (!point) return value
  return { ...value, ...toDateRangeFields({ start: { ...from, ...point }, end: null }) }
}

function ExpressionEditor({ projectId, attributeId, value, onDateTypeChange, onChange }: Props) {
  const ofAttribute = useRelativeDateCandidates(attributeId ?? 0, attributeId !== undefined)
  const ofProject = useProjectRelativeDateCandidates(projectId, attributeId === undefined)
  const candidates = attributeId === undefined ? ofProject : ofAttribute
  const anchor = candidates.find(({ id }) => id === value.relative_source_attribute_id)
  const hasLostEnd = anchor && !anchor.has_end
  const expression = {
    relative_source_attribute_id: value.relative_source_attribute_id ?? null,
    relative_source_endpoint: (!hasLostEnd && value.relative_source_endpoint) || 'start',
    relative_direction: value.relative_direction ?? 'after',
    relative_duration: value.relative_duration ?? { days: 1 },
  }
  return (
    <RelativeDateEditor
      projectId={projectId}
      attributeId={attributeId ?? -1}
      candidates={candidates}
      sourceAttributeId={expression.relative_source_attribute_id}
      sourceEndpoint={expression.relative_source_endpoint}
      direction={expression.relative_direction}
      duration={expression.relative_duration}
      resolvedPreview={
        expression.relative_source_attribute_id ? toDateRangeValue(value).start : null
      }
      onSave={changes => onChange({ ...expression, ...changes })}
      onDateTypeChange={onDateTypeChange}
    />
  )
}
