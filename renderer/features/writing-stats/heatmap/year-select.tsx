/*
 * Lets the writer pick one of the given years, and draws nothing when there are none.
 */
import {
  Select,
  SelectContent,
  SelectItem,
  SelectTrigger,
  SelectValue,
} from '@pages/foundation/kit/fields/select'
import { useTranslation } from '@pages/foundation/texts/translate'

type YearSelectProps = {
  readonly years: readonly number[]
  readonly year: number
  readonly onChange: (year: number) => void
}

export function YearSelect({ years, year, onChange }: YearSelectProps) {
  const { t } = useTranslation()
  // This must stay below the hook, which has to run on every render.
  if (years.length === 0) return null
  // The select can report null for no choice; that is held back, so `onChange` receives a number
  // each time.
  return (
    <Select value={year} onValueChange={chosen => chosen !== null && onChange(chosen)}>
      <SelectTrigger
        size="sm"
        aria-label={t('dashboard.wordCountCalendar.year')}
        className="w-[calc(5rem*var(--ui-text-scale))]"
      >
        <SelectValue />
      </SelectTrigger>
      <SelectContent>
        {years.map(each => (
          <SelectItem key={each} value={each}>
            {each}
          </SelectItem>
        ))}
      </SelectContent>
    </Select>
  )
}
