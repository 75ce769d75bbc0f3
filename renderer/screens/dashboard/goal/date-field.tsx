/*
 * Lets the user pick or clear a date that the caller holds as a date key. The key is parsed for
 * the calendar and formatted for the button, and a picked day is turned back into a key before it
 * is reported. Only the open state of the popover is kept here.
 */
import Calendar03Icon from '@hugeicons/core-free-icons/Calendar03Icon'
import { formatDay } from '@pages/foundation/format/dates'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { Button } from '@pages/foundation/kit/button'
import { Glyph } from '@pages/foundation/kit/glyph'
import { onDemand } from '@pages/foundation/kit/loading/on-demand'
import { Popover, PopoverContent, PopoverTrigger } from '@pages/foundation/kit/popups/popover'
import { useTranslation } from '@pages/foundation/texts/translate'
import { toLocalDateKey } from '@shared/stats/date-key'
import { parseGoalDeadlineDate } from '@shared/stats/goal-plan'
import { Suspense, useEffect, useState } from 'react'

const DatePickerCalendar = onDemand(
  () => import('@pages/foundation/kit/fields/date-picker-calendar'),
  module => module.DatePickerCalendar,
)

type DateFieldProps = {
  readonly label: string
  readonly placeholder: string
  readonly hint?: string
  /** A date key. */
  readonly value: string | null
  /**
   * Receives null when the date is cleared.
   */
  readonly onChange: (value: string | null) => void
}

export function DateField({ label, placeholder, hint, value, onChange }: DateFieldProps) {
  const { t } = useTranslation()
  const [isOpen, setOpen] = useState(false)
  // Loads the calendar as soon as the field appears, so that the popover need not start loading it
  // when opened. `void` drops the result, because React takes what an effect returns for its
  // cleanup.
  useEffect(() => void DatePickerCalendar.preload(), [])
  // Undefined for null and for a key that can't be parsed. The button then shows the placeholder,
  // but an unreadable key still gets the clear button, since that one tests `value` itself.
  const selected = parseGoalDeadlineDate(value ?? '') ?? undefined
  const text = value && selected ? formatDay(value, 'long') : placeholder
  // Picking 3 May 2025 reports '2025-05-03' and closes the popover; clearing goes straight to
  // `onChange`.
  const choose = (day: Date) => {
    onChange(toLocalDateKey(day))
    setOpen(false)
  }
  return (
    <div className="grid gap-1.5">
      <span className="font-semibold">{label}</span>
      <div className="flex gap-1">
        <Popover open={isOpen} onOpenChange={setOpen}>
          <PopoverTrigger
            aria-label={`${label}: ${text}`}
            className="field flex flex-1 items-center gap-2"
          >
            <LineIcon icon={Calendar03Icon} className="text-muted-foreground" />
            <span className={selected ? undefined : 'text-muted-foreground'}>{text}</span>
          </PopoverTrigger>
          <PopoverContent align="start" aria-label={label} className="w-fit">
            <Suspense>
              <DatePickerCalendar selected={selected} onSelect={choose} />
            </Suspense>
          </PopoverContent>
        </Popover>
        {value && (
          <Button
            variant="icon"
            tooltip={t('dashboard.goal.clearDate', { name: label })}
            onClick={() => onChange(null)}
          >
            <Glyph name="cross" />
          </Button>
        )}
      </div>
      {hint && <p className="text-xs text-muted-foreground">{hint}</p>}
    </div>
  )
}
