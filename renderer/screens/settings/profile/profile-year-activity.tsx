/*
 * Shows a year of writing as a graph of days and, below it, the latest days on which words were
 * added or removed. The graph gets one number for a day, while the list keeps additions and
 * removals apart. Missing activity counts as loading: the graph is told so, and the list is left
 * out until there is data and no error.
 */
import QuillWrite01Icon from '@hugeicons/core-free-icons/QuillWrite01Icon'
import { WordActivityGraph } from '@pages/features/writing-stats/heatmap/word-activity-graph'
import { YearSelect } from '@pages/features/writing-stats/heatmap/year-select'
import type { WorkspaceProfileStats } from '@pages/foundation/data/workspace/workspace-profile'
import { formatDay } from '@pages/foundation/format/dates'
import { formatCount } from '@pages/foundation/format/numbers'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { useTodayKey } from '@pages/foundation/kit/watch/use-today-key'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useMemo } from 'react'

const RECENT_DAY_COUNT = 7
/**
 * Days 0 to 6 back get a relative label; from 7 days back the date is shown.
 */
const RELATIVE_LABEL_DAYS = 7
const DAY_MS = 86_400_000

type Activity = WorkspaceProfileStats['activity']

type ProfileYearActivityProps = {
  /**
   * Undefined means that nothing can be shown yet; an empty array is a loaded year without
   * entries.
   */
  readonly activity: Activity | undefined
  readonly isError: boolean
  readonly year: number
  readonly years: readonly number[]
  readonly onYearChange: (year: number) => void
}

export function ProfileYearActivity(props: ProfileYearActivityProps) {
  const { activity, isError, year, years, onYearChange } = props
  // Removals are added, not subtracted, so 300 words added and 200 removed count as 500. The memo
  // keeps the same array until the activity changes.
  const days = useMemo(
    () =>
      (activity ?? []).map(day => ({ date: day.date, value: day.wordsAdded + day.wordsRemoved })),
    [activity],
  )
  return (
    <div className="grid grid-cols-1 gap-6">
      <WordActivityGraph
        {...{ days, year, isError }}
        isLoading={!activity}
        headerActions={<YearSelect {...{ years, year }} onChange={onYearChange} />}
      />
      {activity && !isError && <RecentWritingDays {...{ activity, year }} />}
    </div>
  )
}

function RecentWritingDays({ activity, year }: { activity: Activity; year: number }) {
  const { t, language } = useTranslation()
  const today = useTodayKey()
  // Idle days are dropped before the slice, so they don't use up any of the seven places. Taking
  // the last entries and reversing them gives the newest first only if `activity` is in ascending
  // order of date. `reverse` works on the copy made by `slice`, not on the query data.
  const days = activity
    .filter(day => day.wordsAdded > 0 || day.wordsRemoved > 0)
    .slice(-RECENT_DAY_COUNT)
    .reverse()
  if (days.length === 0)
    return <p className="empty-state">{t('profile.activity.empty', { year })}</p>

  const words = (count: number) => ({ count, formatted: formatCount(count) })
  const labelOf = (date: string) => {
    // Date-only strings are parsed as UTC midnight, so clock changes don't leave fractions: from
    // 2025-03-07 to 2025-03-10 is 259,200,000 ms, or 3 days.
    const daysAgo = (Date.parse(today) - Date.parse(date)) / DAY_MS
    // A date after today gives a negative number and is shown as a date too.
    if (daysAgo < 0 || daysAgo >= RELATIVE_LABEL_DAYS) return formatDay(date, 'dayOfMonth')
    // The minus sign puts the day in the past: in English, 3 gives "3 days ago", and `numeric:
    // 'auto'` turns 1 into "yesterday" and 0 into "today".
    return new Intl.RelativeTimeFormat(language, { numeric: 'auto' }).format(-daysAgo, 'day')
  }
  return (
    <ul
      aria-label={t('profile.activity.recent')}
      data-testid="profile-recent-writing-days"
      className="divide-y divide-border"
    >
      {days.map(({ date, wordsAdded, wordsRemoved }) => (
        <li key={date} className="flex h-9 items-center gap-2 text-muted-foreground">
          <LineIcon icon={QuillWrite01Icon} />
          <span className="text-foreground">
            {t('profile.activity.wordsAdded', words(wordsAdded))}
          </span>
          {wordsRemoved > 0 && (
            <span>{t('profile.activity.wordsRemoved', words(wordsRemoved))}</span>
          )}
          <time dateTime={date} className="ms-auto text-xs">
            {labelOf(date)}
          </time>
        </li>
      ))}
    </ul>
  )
}
