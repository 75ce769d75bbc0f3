/*
 * Shows one intercalary day as a DayRow, with its name, description and place in the year as the
 * summary and a field for changing each inside. The place is stored as the number of the month
 * before it, or null, but the select needs a value for every option, so null is swapped for a
 * marker when read and swapped back when written. Each control writes only its own field, along
 * with the id of the day.
 */
import {
  useDeleteIntercalaryDay,
  useUpdateIntercalaryDay,
} from '@pages/foundation/data/calendar/calendar-mutations'
import { Captioned } from '@pages/foundation/kit/captioned'
import { Checkbox } from '@pages/foundation/kit/fields/checkbox'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { IntercalaryDay } from '@shared/calendar/calendar'
import { ChoiceSelect } from '../list/choice-select'
import { CommitOnBlurField } from '../list/commit-on-blur-field'
import { DayRow, type DayRowProps } from './day-row'

/**
 * Stands for a null position. It is a string, so it can't coincide with a month number.
 */
const BEFORE_FIRST = 'before-first-month'

export function SpecialDayRow({
  projectId,
  calendar,
  day,
  isNew,
  ...disclosure
}: DayRowProps<IntercalaryDay>) {
  const { t } = useTranslation()
  const update = useUpdateIntercalaryDay(projectId)
  const remove = useDeleteIntercalaryDay(projectId)
  const { id } = day
  // Without a leap day in any month the checkbox is disabled and a note says why, but it still
  // shows the stored value.
  const hasLeapYears = calendar.monthLeapDays.length > 0
  const place = day.position_after_month ?? BEFORE_FIRST
  // One option for the start of the year and one for each month, in the order of the calendar: two
  // months give three options.
  const places: { value: typeof place; label: string }[] = [
    { value: BEFORE_FIRST, label: t('common.shared.beforeFirstMonth') },
    ...calendar.months.map(month => ({
      value: month.number,
      label: t('common.shared.afterNamedMonth', { month: month.name }),
    })),
  ]
  // A position that matches no option, such as the number of a month that is not in the calendar,
  // gets the label for the end of the year as its status. A description of nothing but spaces is
  // trimmed to an empty text and so counts as none. The props that this component doesn't use
  // itself pass on to DayRow unchanged.
  return (
    <DayRow
      {...disclosure}
      name={day.name}
      subtitle={day.description?.trim() || t('common.noDescription')}
      status={places.find(({ value }) => value === place)?.label ?? t('timeSystem.days.atYearEnd')}
      onDelete={() => remove.mutate(id)}
    >
      <Captioned caption={t('common.name')}>
        <CommitOnBlurField
          label={t('timeSystem.days.specialDayNamePlaceholder')}
          testId="special-day-name"
          isNew={isNew}
          value={day.name}
          onCommit={name => update.mutateAsync({ id, name })}
        />
      </Captioned>
      <div className="grid grid-cols-2 gap-3">
        <Captioned caption={t('common.position')}>
          <ChoiceSelect
            label={t('common.position')}
            options={places}
            value={place}
            onChange={chosen =>
              update.mutate({ id, positionAfterMonth: chosen === BEFORE_FIRST ? null : chosen })
            }
          />
        </Captioned>
        <Captioned caption={t('timeSystem.days.leapYearOnly')}>
          <label
            htmlFor={`special-leap-${id}`}
            className={`flex h-8 items-center gap-2 ${hasLeapYears ? '' : 'text-muted-foreground'}`}
          >
            <Checkbox
              id={`special-leap-${id}`}
              disabled={!hasLeapYears}
              checked={day.is_leap_day === 1}
              onCheckedChange={isLeapDay => update.mutate({ id, isLeapDay })}
            />
            {t('timeSystem.days.onlyInLeapYears')}
          </label>
          {!hasLeapYears && (
            <p className="text-muted-foreground text-xs">{t('timeSystem.days.requiresLeapRule')}</p>
          )}
        </Captioned>
      </div>
      <Captioned caption={t('common.description')}>
        <CommitOnBlurField
          multiline
          label={t('timeSystem.days.specialDayDescriptionPlaceholder')}
          testId="special-day-description"
          value={day.description}
          onCommit={description => update.mutateAsync({ id, description })}
        />
      </Captioned>
    </DayRow>
  )
}
