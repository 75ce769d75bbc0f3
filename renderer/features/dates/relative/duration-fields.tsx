import { Input } from '@pages/foundation/kit/fields/input'
import { useSaveOnLeave } from '@pages/foundation/saves/use-save-on-close'
import { useTranslation } from '@pages/foundation/texts/translate'
import {
  DURATION_UNITS,
  type DurationUnit,
  type RelativeDuration,
} from '@shared/calendar/shift-date'
import { useRef, useState } from 'react'

type Entries = Record<DurationUnit, string>

const entriesOf = (duration: RelativeDuration) =>
  Object.fromEntries(DURATION_UNITS.map(unit => [unit, String(duration[unit] ?? '')])) as Entries

/** The entries that are whole numbers above 0. */
const durationOf = (entries: Entries): RelativeDuration =>
  Object.fromEntries(
    DURATION_UNITS.map(unit => [unit, Number(entries[unit])] as const).filter(
      ([, amount]) => Number.isSafeInteger(amount) && amount > 0,
    ),
  )

const fingerprint = (duration: RelativeDuration) => Object.values(entriesOf(duration)).join('|')

type DurationFieldsProps = {
  readonly duration: RelativeDuration
  readonly onSave: (duration: RelativeDuration) => void
}

/** Saves when a field is left. A duration needs a unit, so emptying all fields brings the saved one back. */
export function DurationFields({ duration, onSave }: DurationFieldsProps) {
  const { t } = useTranslation()
  const [entries, setEntries] = useState(() => entriesOf(duration))
  const [lastSeen, setLastSeen] = useState(fingerprint(duration))
  const [lastSent, setLastSent] = useState<string | null>(null)
  const fields = useRef<HTMLDivElement>(null)
  if (fingerprint(duration) !== lastSeen) {
    setLastSeen(fingerprint(duration))
    setLastSent(null)
    // The result of our own save must not overwrite what has been typed into the next field since.
    if (fingerprint(duration) !== lastSent) setEntries(entriesOf(duration))
  }

  function commit() {
    const typed = durationOf(entries)
    const isEmpty = Object.keys(typed).length === 0
    setEntries(entriesOf(isEmpty ? duration : typed))
    if (isEmpty || fingerprint(typed) === lastSeen) return
    setLastSent(fingerprint(typed))
    onSave(typed)
  }
  // a field that was left has saved: a second time would undo what was chosen since
  useSaveOnLeave(() => fields.current?.contains(document.activeElement) && commit())

  return (
    <div ref={fields} className="grid grid-cols-4 gap-2">
      {DURATION_UNITS.map(unit => {
        const label = t(`timeSystem.relativeDate.units.${unit}`)
        return (
          <div key={unit} className="grid gap-1">
            <span className="text-muted-foreground text-xs">{label}</span>
            <Input
              type="number"
              min={0}
              placeholder="0"
              aria-label={t('timeSystem.relativeDate.duration', { unit: label })}
              className="number-field tabular-nums"
              value={entries[unit]}
              onChange={event => setEntries({ ...entries, [unit]: event.target.value })}
              onBlur={commit}
              onKeyDown={event => event.key === 'Enter' && commit()}
            />
          </div>
        )
      })}
    </div>
  )
}
