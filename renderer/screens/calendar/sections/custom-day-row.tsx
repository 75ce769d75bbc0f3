/*
 * Shows one custom day as a row that opens to its editable fields, and saves each change on its
 * own as a partial update with the day's id. The recurrence decides which date field appears: a
 * full date for a one-time day, a day number for a monthly one, and a month with a day for an
 * annual one. The row holds no state itself: values come from the day it is given, and whether it
 * is open comes from the list around it. DayRow draws the frame, and this component supplies the
 * summary texts and the fields.
 */
import { formatMonthDay } from '@pages/features/dates/picker/picker-value'
import { TimelineDatePicker } from '@pages/features/dates/timeline-date-picker'
import { useDeleteDay, useUpdateDay } from '@pages/foundation/data/calendar/calendar-mutations'
import { Captioned } from '@pages/foundation/kit/captioned'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { CustomDay } from '@shared/calendar/calendar'
import { baseMonthLength, fallbackMonthLength, findMonthByNumber } from '@shared/calendar/months'
import { formatDateRange } from '@shared/concepts/date-values'
import { ChoiceSelect } from '../list/choice-select'
import { CommitOnBlurField } from '../list/commit-on-blur-field'
import { DayRow, type DayRowProps } from './day-row'

export function CustomDayRow({
  projectId,
  calendar,
  day,
  isNew,
  ...disclosure
}: DayRowProps<CustomDay>) {
  const { t } = useTranslation()
  const update = useUpdateDay(projectId)
  const remove = useDeleteDay(projectId)
  const { id } = day
  // The values are what the update stores as the recurrence type, and annual must stay first,
  // because the lookup below falls back to the first entry.
  const recurrences = [
    { value: 'annual', label: t('timeSystem.days.recurrenceAnnual') },
    { value: 'monthly', label: t('timeSystem.days.recurrenceMonthly') },
    { value: 'one-time', label: t('timeSystem.days.recurrenceOneTime') },
  ] as const
  // A missing or unknown recurrence type counts as annual, so one of the three date fields is
  // shown in any case.
  const recurrence =
    recurrences.find(({ value }) => value === day.recurrence_type) ?? recurrences[0]
  const isMonthly = recurrence.value === 'monthly'
  const isOnce = recurrence.value === 'one-time'
  // A custom day stores the id of its month, while the date picker and the range text work with
  // the month's number. This lookup goes from id to number; the one-time picker goes back with
  // findMonthByNumber when it saves.
  const month = calendar.months.find(each => each.id === day.month)
  // A month that is not set, or no longer in the calendar, becomes null here.
  const date = { year: day.year, month: month?.number ?? null, day: day.day }
  // A monthly day with a number shows just that day, and a one-time day its full date. If that
  // gives no text, or the day is annual, the month and day are written instead. An empty result
  // lets the subtitle fall through to the "not set" text.
  const dateText =
    isMonthly && day.day
      ? t('timeSystem.datePicker.dayLabel', { day: day.day })
      : (isOnce && formatDateRange({ start: date, end: null }, calendar)) ||
        formatMonthDay(day, calendar)
  // A monthly day belongs to no single month, so the choice has to reach the end of the longest
  // one. The fallback length also keeps Math.max from returning -Infinity when the calendar has no
  // months.
  const longestMonth = Math.max(
    fallbackMonthLength(calendar),
    ...calendar.months.map(month => baseMonthLength(month, calendar)),
  )
  // One entry more than the longest month, because index 0 stands for no day. With 31 days the
  // values run from 0 to 31, and choosing 0 is saved as null.
  const dayOptions = Array.from({ length: longestMonth + 1 }, (_, value) => ({
    value,
    label: value ? String(value) : t('common.none'),
  }))
  // An emptied category or description is saved as null, not as an empty text. The subtitle
  // prefers the category to the date, and a category of blanks alone counts as none. Changing to
  // monthly also clears the month in the same update, while the other changes of recurrence leave
  // the stored date as it is. Text fields use mutateAsync, so they get a promise to follow; the
  // selects and date pickers just start the update.
  return (
    <DayRow
      {...disclosure}
      name={day.name}
      subtitle={day.category?.trim() || dateText || t('timeSystem.overview.notSet')}
      status={recurrence.label}
      onDelete={() => remove.mutate(id)}
    >
      <div className="grid grid-cols-2 gap-3">
        <Captioned caption={t('common.name')}>
          <CommitOnBlurField
            label={t('timeSystem.days.dayNamePlaceholder')}
            pauseMs={0}
            isNew={isNew}
            value={day.name}
            onCommit={name => update.mutateAsync({ id, name })}
          />
        </Captioned>
        <Captioned caption={t('common.category')}>
          <CommitOnBlurField
            label={t('common.category')}
            placeholder={t('timeSystem.days.categoryPlaceholder')}
            testId="custom-day-category"
            value={day.category}
            onCommit={text => update.mutateAsync({ id, category: text || null })}
          />
        </Captioned>
      </div>
      <Captioned caption={t('common.description')}>
        <CommitOnBlurField
          multiline
          label={t('common.description')}
          placeholder={t('timeSystem.days.customDayDescriptionPlaceholder')}
          testId="custom-day-description"
          value={day.description}
          onCommit={text => update.mutateAsync({ id, description: text || null })}
        />
      </Captioned>
      <div className="grid grid-cols-2 gap-3">
        <Captioned caption={t('timeSystem.days.recurrence')}>
          <ChoiceSelect
            label={t('timeSystem.days.recurrence')}
            options={recurrences}
            value={recurrence.value}
            onChange={recurrenceType =>
              update.mutate({
                id,
                recurrenceType,
                ...(recurrenceType === 'monthly' && { month: null }),
              })
            }
          />
        </Captioned>
        {isOnce && (
          <TimelineDatePicker
            projectId={projectId}
            label={t('common.date')}
            placeholder={t('timeSystem.days.selectDate')}
            showSidebar={false}
            value={date}
            onValueChange={chosen =>
              update.mutate({
                id,
                year: chosen.year,
                month: findMonthByNumber(calendar.months, chosen.month)?.id ?? null,
                day: chosen.day,
              })
            }
          />
        )}
        {isMonthly && (
          <Captioned caption={t('timeSystem.days.dayOfMonth')}>
            <ChoiceSelect
              label={t('timeSystem.days.dayOfMonth')}
              placeholder={t('timeSystem.days.selectDay')}
              options={dayOptions}
              value={day.day}
              onChange={chosen => update.mutate({ id, day: chosen || null })}
            />
          </Captioned>
        )}
        {recurrence.value === 'annual' && (
          <TimelineDatePicker
            projectId={projectId}
            selectionMode="monthDay"
            label={t('common.date')}
            placeholder={t('timeSystem.days.selectDate')}
            showSidebar={false}
            showEra={false}
            value={day}
            onValueChange={date => update.mutate({ id, ...date })}
          />
        )}
      </div>
    </DayRow>
  )
}
