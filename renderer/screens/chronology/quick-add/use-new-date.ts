import type { DateType } from '@pages/features/dates/date-type-toggle'
import type { AttributeData } from '@pages/foundation/data/attributes/attributes'
import { type PickedDate, toDateRangeFields } from '@shared/concepts/date-values'
import { useState } from 'react'

/** A date that is not stored yet. Both kinds are kept, so that switching between them loses nothing. */
export function useNewDate(initial: PickedDate | null) {
  const [dateType, setDateType] = useState<DateType>('absolute')
  const [drafts, setDrafts] = useState<Record<DateType, AttributeData>>({
    absolute: initial ? toDateRangeFields({ start: initial, end: null }) : {},
    relative: {},
  })
  const value = drafts[dateType]
  return {
    isComplete: typeof (value.start_year ?? value.relative_source_attribute_id) === 'number',
    fieldProps: {
      value,
      dateType,
      onDateTypeChange: setDateType,
      onChange: (fields: AttributeData) => setDrafts({ ...drafts, [dateType]: fields }),
    },
  }
}
