/*
 * Lets the writer type a year, with or without an era, and moves the shown month's year there. The
 * text is read into an absolute year and stored through `shown.setYear`, which clamps it to the
 * calendar's limits; the way back writes the year as numbered in its era.
 */
import { StoredInput } from '@pages/foundation/kit/fields/stored-input'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { Calendar, Era } from '@shared/calendar/calendar'
import { normalizeTypedYear, toAbsoluteYear, toDisplayYear } from '@shared/calendar/era-years'
import { countedEra } from '@shared/calendar/eras'
import { foldName } from '@shared/search/fold-name'
import type { ShownMonth } from './use-shown-month'

type JumpToYearInputProps = { readonly calendar: Calendar; readonly shown: ShownMonth }

/** Takes a year as it is numbered in the era that is typed with it (“44 BC”), else in the one that is counted in. */
export function JumpToYearInput({ calendar: { settings, eras }, shown }: JumpToYearInputProps) {
  const { t } = useTranslation()

  // Both reading and writing use this era, so a number left as it is shown means the same year
  // again.
  const shownEra = countedEra(shown.era, settings)

  function readYear(text: string) {
    // an era may have a number in its name, as in "3E 433"
    const numbers = [...text.matchAll(/-?\d+/g)].map(({ 0: digits, index }) => {
      // What remains without this number is compared with the era names: “3E 433” gives “E 433”
      // for the 3 and “3E” for the 433, so 433 is the year.
      const label = foldName(text.slice(0, index) + text.slice(index + digits.length))
      const isTyped = ({ name, abbreviation }: Era) =>
        [name, abbreviation].some(each => each && foldName(each) === label)
      return { digits, typedEra: eras.find(isTyped) }
    })
    // Where no number leaves an era's name, the first one counts.
    const typed = numbers.find(({ typedEra }) => typedEra) ?? numbers[0]
    if (!typed) return undefined
    const era = typed.typedEra ?? shownEra
    const year = toAbsoluteYear(normalizeTypedYear(Number(typed.digits)), era, settings)
    if (year !== 0 || settings?.year_zero_exists) return year
    // Without a year 0, a typed 0 goes to the year next to it on the era's own side.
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
      write={year => String(toDisplayYear(year, shownEra, settings))}
      store={shown.setYear}
      onFocus={event => event.target.select()}
    />
  )
}
