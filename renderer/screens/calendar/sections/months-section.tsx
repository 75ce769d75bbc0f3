/*
 * Lists the months of a calendar and lets the user add, reorder, rename, resize and delete them,
 * along with the leap days that belong to each. The section reads months and leap days separately
 * and joins them by month id while rendering, so each row receives only its own leap days. Rows
 * hold no draft of their own: every edit goes straight to a mutation, and the fields show what the
 * reads return.
 */
import CalendarAdd01Icon from '@hugeicons/core-free-icons/CalendarAdd01Icon'
import {
  useCreateMonth,
  useCreateMonthLeapDay,
  useDeleteMonth,
  useReorderMonths,
  useUpdateMonth,
} from '@pages/foundation/data/calendar/calendar-mutations'
import { useMonthLeapDays, useMonths } from '@pages/foundation/data/calendar/calendar-queries'
import { LiveNumberField } from '@pages/foundation/kit/fields/live-number-field'
import { useTranslation } from '@pages/foundation/texts/translate'
import { MAX_DAYS_IN_MONTH, type Month, type MonthLeapDay } from '@shared/calendar/calendar'
import { abbreviationOf } from '@shared/calendar/date-labels'
import { DEFAULT_MONTH_LENGTH } from '@shared/calendar/months'
import { clamp } from '@shared/utils/clamp'
import { CommitOnBlurField } from '../list/commit-on-blur-field'
import { RowActionsMenu } from '../list/row-actions-menu'
import { SortableList } from '../list/sortable-list'
import { useNewRow } from '../list/use-new-row'
import { LeapDayRow } from './leap-day-row'
import { AddButton, EmptyNote, RowNumber, SectionFrame, type SectionProps } from './section-frame'

export function MonthsSection({ projectId }: SectionProps) {
  const { t } = useTranslation()
  const read = useMonths(projectId)
  const leapDays = useMonthLeapDays(projectId)
  const create = useCreateMonth(projectId)
  const reorder = useReorderMonths(projectId)
  const newRow = useNewRow()
  // Until the read has data the list counts as empty, so the code below needs no check for
  // undefined.
  const months = read.data ?? []
  // The name takes its number from the current count, so with 12 months the next one is "Month
  // 13". The creation runs through newRow so that isNew can later recognise the row by its id.
  const add = () =>
    newRow.add(create.mutateAsync, {
      name: `Month ${months.length + 1}`,
      daysInMonth: DEFAULT_MONTH_LENGTH,
    })
  // Both reads go to the frame, since a row needs its leap days as well as its month. While the
  // leap days have no data, each row gets an empty list.
  return (
    <SectionFrame
      title={t('common.months')}
      description={t('timeSystem.months.description')}
      loadingText={t('timeSystem.months.loading')}
      reads={[read, leapDays]}
      actions={
        <AddButton data-testid="add-month-button" onClick={add}>
          {t('timeSystem.months.addMonth')}
        </AddButton>
      }
    >
      {months.length === 0 ? (
        <EmptyNote title={t('common.empty')} />
      ) : (
        <div>
          <div className="flex ps-7 pe-9 pb-1 text-muted-foreground text-xs">
            <span className="flex-1">{t('common.month')}</span>
            <span className="w-28 max-sm:hidden">{t('timeSystem.months.length')}</span>
          </div>
          <SortableList
            items={months}
            onReorder={reorder.mutate}
            renderItem={(month, index) => (
              <MonthRow
                {...{ projectId, month, index }}
                isNew={newRow.isNew(month.id)}
                leapDays={leapDays.data?.filter(day => day.month_id === month.id) ?? []}
              />
            )}
          />
        </div>
      )}
    </SectionFrame>
  )
}

/**
 * The index is the position in the sorted list and only feeds the row number; mutations identify
 * the month by its id, which stays the same when rows move.
 */
type MonthRowProps = SectionProps & {
  readonly month: Month
  readonly index: number
  readonly isNew: boolean
  readonly leapDays: readonly MonthLeapDay[]
}

function MonthRow({ projectId, month, index, isNew, leapDays }: MonthRowProps) {
  const { t } = useTranslation()
  const update = useUpdateMonth(projectId)
  const remove = useDeleteMonth(projectId)
  const addLeapDay = useCreateMonthLeapDay(projectId)
  const { id } = month

  /**
   * The length in leap years changes by the same number of days: a February of 35 days must not have 29 in leap
   * years.
   */
  function setLength(typed: number | null) {
    // An emptied field stores nothing, so clearing it before typing a new number does not set the
    // month to 0 days.
    if (typed === null) return
    // Fractions are cut off before the limits apply: 30.9 becomes 30, and -3 becomes 0.
    const daysInMonth = clamp(Math.trunc(typed), 0, MAX_DAYS_IN_MONTH)
    // The difference between the leap and the common length, which may be negative. If no common
    // length is stored, the typed one stands in and cancels out below, so the leap length stays as
    // it was: stored leap 29, typed 30 gives extra -1 and again 29.
    const extra = (month.days_in_leap_month ?? 0) - (month.days_in_month ?? daysInMonth)
    // A month with no leap length of its own gets none here. Otherwise the difference is carried
    // over: 28 and 29 with 35 typed gives 36. The floor matters for a negative difference: 30 and
    // 29 with 0 typed would give -1 and is stored as 0.
    const daysInLeapMonth =
      month.days_in_leap_month === null ? undefined : Math.max(0, daysInMonth + extra)
    // Both lengths go in one mutation, so the common and the leap length change together.
    update.mutate({ id, daysInMonth, daysInLeapMonth })
  }

  // The abbreviation's placeholder is computed with the stored abbreviation set to null, so it
  // shows the one derived from the month even when a custom one is stored. The leap day block is
  // rendered only if the month has at least one.
  return (
    <div data-testid={`month-row-${id}`}>
      <div className="flex items-center gap-2">
        <RowNumber index={index} />
        <div className="flex min-w-0 flex-1 flex-wrap gap-2">
          <CommitOnBlurField
            label={t('common.month')}
            placeholder={t('timeSystem.months.monthNamePlaceholder')}
            className="min-w-16 flex-1"
            isNew={isNew}
            value={month.name}
            onCommit={name => update.mutateAsync({ id, name })}
          />
          <CommitOnBlurField
            label={t('common.abbreviation')}
            placeholder={abbreviationOf({ ...month, abbreviation: null })}
            className="w-20"
            value={month.abbreviation}
            onCommit={abbreviation => update.mutateAsync({ id, abbreviation })}
          />
          <LiveNumberField
            label={t('common.days')}
            min={0}
            max={MAX_DAYS_IN_MONTH}
            className="w-28 flex-none"
            value={month.days_in_month}
            onChange={setLength}
          />
        </div>
        <RowActionsMenu
          name={month.name}
          actions={[
            {
              label: t('timeSystem.months.addLeapDay'),
              icon: CalendarAdd01Icon,
              // Only the month and a name are sent; the rules are edited afterwards from the leap
              // day's own row.
              onClick: () => addLeapDay.mutate({ monthId: id, name: 'Leap Day' }),
            },
          ]}
          onDelete={() => remove.mutate(id)}
        />
      </div>
      {leapDays.length > 0 && (
        <section
          aria-label={t('timeSystem.months.leapDays')}
          className="ms-9 mt-1 mb-1 border-border border-s ps-3"
        >
          <h3 className="text-muted-foreground text-xs">{t('timeSystem.months.leapDays')}</h3>
          {leapDays.map(leapDay => (
            <LeapDayRow key={leapDay.id} {...{ projectId, leapDay }} />
          ))}
        </section>
      )}
    </div>
  )
}
