import { StoredInput } from '@pages/foundation/kit/fields/stored-input'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { Calendar } from '@shared/calendar/calendar'
import { normalizeTypedYear, toAbsoluteYear, toDisplayYear } from '@shared/calendar/era-years'
import type { ShownMonth } from './use-shown-month'

type JumpToYearInputProps = { readonly calendar: Calendar; readonly shown: ShownMonth }

/** Takes a year as it is numbered in the shown era. */
export function JumpToYearInput({ calendar: { settings }, shown }: JumpToYearInputProps) {
  const { t } = useTranslation()

  function readYear(text: string) {
    const number = Number.parseInt(text, 10)
    if (Number.isNaN(number)) return undefined
    const year = toAbsoluteYear(normalizeTypedYear(number), shown.era, settings)
    if (year !== 0 || settings?.year_zero_exists) return year
    return shown.era?.is_backward ? -1 : 1
  }

  return (
    <StoredInput
      inputMode="numeric"
      aria-label={t('timeSystem.calendar.jumpToYear')}
      title={t('timeSystem.calendar.jumpToYearHint')}
      className="h-7 flex-1 text-center tabular-nums"
      value={shown.year}
      read={readYear}
      write={year => String(toDisplayYear(year, shown.era, settings))}
      store={shown.setYear}
      onFocus={event => event.target.select()}
    />
  )
}
