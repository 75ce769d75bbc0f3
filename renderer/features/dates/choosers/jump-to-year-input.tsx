import { Input } from '@pages/foundation/kit/fields/input'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { Calendar } from '@shared/calendar/calendar'
import { normalizeTypedYear, toAbsoluteYear, toDisplayYear } from '@shared/calendar/era-years'
import { type KeyboardEvent, useState } from 'react'
import type { ShownMonth } from './use-shown-month'

type JumpToYearInputProps = { readonly calendar: Calendar; readonly shown: ShownMonth }

/** Takes a year as it is numbered in the shown era. */
export function JumpToYearInput({ calendar: { settings }, shown }: JumpToYearInputProps) {
  const { t } = useTranslation()
  const [typed, setTyped] = useState<string | null>(null)

  function commit() {
    const number = Number.parseInt(typed ?? '', 10)
    setTyped(null)
    if (Number.isNaN(number)) return
    const year = toAbsoluteYear(normalizeTypedYear(number), shown.era, settings)
    shown.setYear(
      year === 0 && !settings?.year_zero_exists ? (shown.era?.is_backward ? -1 : 1) : year,
    )
  }

  function onKeyDown(event: KeyboardEvent) {
    if (event.key === 'Enter') {
      event.preventDefault()
      commit()
    } else if (event.key === 'Escape' && typed !== null) {
      event.stopPropagation()
      setTyped(null)
    }
  }

  return (
    <Input
      inputMode="numeric"
      aria-label={t('timeSystem.calendar.jumpToYear')}
      title={t('timeSystem.calendar.jumpToYearHint')}
      className="h-7 flex-1 text-center tabular-nums"
      value={typed ?? toDisplayYear(shown.year, shown.era, settings)}
      onChange={event => setTyped(event.target.value)}
      onFocus={event => event.target.select()}
      onBlur={commit}
      onKeyDown={onKeyDown}
    />
  )
}
