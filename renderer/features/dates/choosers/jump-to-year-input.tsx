import { StoredInput } from '@pages/foundation/kit/fields/stored-input'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { Calendar } from '@shared/calendar/calendar'
import { normalizeTypedYear, toAbsoluteYear, toDisplayYear } from '@shared/calendar/era-years'
import { foldName } from '@shared/search/fold-name'
import type { ShownMonth } from './use-shown-month'

type JumpToYearInputProps = { readonly calendar: Calendar; readonly shown: ShownMonth }

/** Takes a year as it is numbered in the era that is typed with it (“44 BC”), else in the shown one. */
export function JumpToYearInput({ calendar: { settings, eras }, shown }: JumpToYearInputProps) {
  const { t } = useTranslation()

  function readYear(text: string) {
    const [digits] = /-?\d+/.exec(text) ?? []
    if (!digits) return undefined
    const typedEra = foldName(text.replace(digits, ''))
    const era =
      eras.find(({ name, abbreviation }) =>
        [name, abbreviation].some(label => label && foldName(label) === typedEra),
      ) ?? shown.era
    const year = toAbsoluteYear(normalizeTypedYear(Number(digits)), era, settings)
    if (year !== 0 || settings?.year_zero_exists) return year
    return era?.is_backward ? -1 : 1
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
