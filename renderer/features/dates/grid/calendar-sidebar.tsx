/*
 * Lists what is special about the shown month: its custom days, the intercalary days around it,
 * the season it begins in and the seasons that start in it. Seasons and custom days are read per
 * project, while intercalary days are worked out from the calendar and year. Until the reads have
 * data, their lists count as empty and the notes for nothing found may show; if either read fails,
 * the failure replaces the whole sidebar.
 */
import SparklesIcon from '@hugeicons/core-free-icons/SparklesIcon'
import SunCloud02Icon from '@hugeicons/core-free-icons/SunCloud02Icon'
import type { IconSvgElement } from '@hugeicons/react'
import { useCustomDays, useSeasons } from '@pages/foundation/data/calendar/calendar-queries'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { InlineLoadFailure } from '@pages/foundation/kit/loading/inline-load-failure'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { Calendar, CustomDay, Month } from '@shared/calendar/calendar'
import { intercalaryDaysOfYear } from '@shared/calendar/months'
import { seasonContains } from '@shared/calendar/seasons'
import type { ReactNode } from 'react'

type CalendarSidebarProps = {
  readonly projectId: number
  readonly calendar: Calendar
  readonly year: number
  /**
   * Has to be the very object from `calendar.months`, because the first month is recognized by
   * identity.
   */
  readonly month: Month
  readonly className?: string
}

/** A one-time day without a year can't be told from an annual one. */
export const customDaysOf = (days: readonly CustomDay[], year: number, month: Month) =>
  days.filter(({ recurrence_type, ...day }) => {
    // A day without a number has no place in the month, and the sort in the sidebar relies on
    // these being gone.
    if (day.day === null) return false
    // A monthly day belongs to every month, whatever month it has stored.
    if (recurrence_type === 'monthly') return true
    // A one-time day of year 1200 shows only in 1200; without a year it takes the shown one and so
    // passes each year.
    return day.month === month.id && (recurrence_type !== 'one-time' || (day.year ?? year) === year)
  })

/** The special days and seasons of the shown month, beside or below its grid. */
export function CalendarSidebar({
  projectId,
  calendar,
  year,
  month,
  className,
}: CalendarSidebarProps) {
  const { t } = useTranslation()
  // Kept together so that one check covers both reads and the failure notice gets both queries.
  const reads = [useSeasons(projectId), useCustomDays(projectId)] as const
  const [{ data: seasons = [] }, { data: allCustomDays = [] }] = reads
  if (reads.some(read => read.isError))
    return (
      <aside className={className}>
        <InlineLoadFailure queries={reads} text={t('timeSystem.datePicker.loadFailed')} />
      </aside>
    )

  const customDays = customDaysOf(allCustomDays, year, month)
  // `place` is the number of the month that a day follows, or null for days before the first
  // month. The key has a prefix because custom days stand in the same list with ids of their own.
  const specialDaysAt = (place: number | null, when: string) =>
    intercalaryDaysOfYear(year, calendar)
      .filter(day => day.position_after_month === place)
      .map(day => <Entry key={`special-${day.id}`} name={day.name} detail={when} />)
  // In the order of the calendar: days before the first month, then custom days by number, then
  // the days that follow this month.
  const days = [
    ...(month === calendar.months[0]
      ? specialDaysAt(null, t('timeSystem.calendar.beforeMonth'))
      : []),
    ...customDays
      .toSorted((a, b) => a.day! - b.day!)
      .map(day => <Entry key={day.id} name={day.name} detail={day.day} />),
    ...specialDaysAt(month.number, t('common.shared.afterMonth')),
  ]
  // Judged by day 1 of the month. A season that starts on day 15 is therefore not the current one
  // here, but appears among the starting ones with its day.
  const current = seasons.find(season => seasonContains(season, month.number, 1, calendar))
  const starting = seasons.filter(season => season.start_month === month.number)
  return (
    <aside className={className}>
      <Notes icon={SparklesIcon} title={t('common.shared.specialDays')}>
        {days.length > 0 ? days : <Entry detail={t('timeSystem.datePicker.noSpecialDays')} />}
      </Notes>
      <Notes icon={SunCloud02Icon} title={t('common.shared.seasons')}>
        {current ? (
          <Entry name={`${t('timeSystem.datePicker.currentSeason')} ${current.name}`} />
        ) : (
          <Entry detail={t('timeSystem.datePicker.noSeason')} />
        )}
        {starting.map(season => (
          <Entry key={season.id} name={season.name} detail={season.start_day} />
        ))}
        {starting.length === 0 && <Entry detail={t('timeSystem.datePicker.noSeasonChanges')} />}
      </Notes>
    </aside>
  )
}

type NotesProps = {
  readonly icon: IconSvgElement
  readonly title: string
  readonly children: ReactNode
}

const Notes = ({ icon, title, children }: NotesProps) => (
  <section className="min-w-0 text-xs">
    <h4 className="mb-2 flex items-center gap-1.5 font-semibold">
      <LineIcon icon={icon} size={14} />
      {title}
    </h4>
    <ul className="grid grid-cols-1 gap-1">{children}</ul>
  </section>
)

/**
 * Without a name only the muted detail shows, as in the notes for nothing found. A long name is
 * cut off, so its tooltip has it in full.
 */
const Entry = ({ name, detail }: { readonly name?: string; readonly detail?: ReactNode }) => (
  <li className="flex justify-between gap-2">
    {name !== undefined && (
      <span className="truncate" title={name}>
        {name}
      </span>
    )}
    <span className="flex-none text-muted-foreground tabular-nums">{detail}</span>
  </li>
)
