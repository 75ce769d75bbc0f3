/*
 * Draws a number field for each unit of a duration and reports the whole new duration when one of
 * them is stored. It holds no amounts itself: a field changes its own unit and carries the others
 * along.
 */
import { StoredInput } from '@pages/foundation/kit/fields/stored-input'
import { useTranslation } from '@pages/foundation/texts/translate'
import { DURATION_UNITS, type RelativeDuration } from '@shared/calendar/shift-date'

type DurationFieldsProps = {
  readonly duration: RelativeDuration
  readonly onSave: (duration: RelativeDuration) => void
}

/** A duration needs a unit: the only one can't be emptied. */
export function DurationFields({ duration, onSave }: DurationFieldsProps) {
  const { t } = useTranslation()
  return (
    <div className="grid grid-cols-4 gap-2">
      {DURATION_UNITS.map(unit => {
        const label = t(`timeSystem.relativeDate.units.${unit}`)
        // A missing unit reads as null, which leaves the placeholder to show. `others` is the
        // duration without this unit, and is saved as it stands when the field is emptied.
        const { [unit]: amount = null, ...others } = duration
        // `undefined` refuses the text and null empties the field. "2.5" and "-1" are refused. An
        // empty text and "0" both read as 0, which empties the unit if another one is left and is
        // refused otherwise.
        const readAmount = (text: string) => {
          const typed = Number(text)
          if (!Number.isSafeInteger(typed) || typed < 0) return undefined
          return typed || (Object.keys(others).length > 0 ? null : undefined)
        }
        return (
          <div key={unit} className="grid gap-1">
            <span className="text-muted-foreground text-xs">{label}</span>
            <StoredInput
              type="number"
              min={0}
              placeholder="0"
              aria-label={t('timeSystem.relativeDate.duration', { unit: label })}
              className="number-field tabular-nums"
              value={amount}
              read={readAmount}
              store={typed => onSave(typed ? { ...others, [unit]: typed } : others)}
            />
          </div>
        )
      })}
    </div>
  )
}
