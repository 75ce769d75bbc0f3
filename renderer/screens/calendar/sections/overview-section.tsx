/*
 * Sums up a project's calendar: the figures of its year, the range of its dated years, and the
 * means to fill it from a preset or clear it. Six reads are combined on every render, and the
 * figures are computed from them rather than stored, so applying a preset or clearing shows up
 * once the reads change. Values that can't be given become null on the way, and the table at the
 * end turns null into a "not set" text.
 */
import {
  type ProjectDateEntry,
  useProjectConceptDates,
} from '@pages/foundation/data/attributes/attribute-dates'
import {
  useApplyCalendarPreset,
  useClearCalendar,
} from '@pages/foundation/data/calendar/calendar-mutations'
import {
  useCalendar,
  useMoons,
  useSeasons,
  useTimeSystemMetrics,
  useYearSpan,
} from '@pages/foundation/data/calendar/calendar-queries'
import { Button } from '@pages/foundation/kit/button'
import { askToConfirm } from '@pages/foundation/kit/popups/confirm'
import { useTranslation } from '@pages/foundation/texts/translate'
import { findEra } from '@shared/calendar/eras'
import { formatYear } from '@shared/calendar/format-date'
import { baseMonthLength } from '@shared/calendar/months'
import { useState } from 'react'
import { presetToApplyPayload } from '../presets/calendar-preset'
import { CalendarPresetSelector } from '../presets/calendar-preset-selector'
import { Block, EmptyNote, SectionFrame, type SectionProps } from './section-frame'

export function OverviewSection({ projectId }: SectionProps) {
  const { t, language } = useTranslation()
  const { calendar, ...calendarRead } = useCalendar(projectId)
  const moons = useMoons(projectId)
  const seasons = useSeasons(projectId)
  const metrics = useTimeSystemMetrics(projectId)
  const span = useYearSpan(projectId)
  const dates = useProjectConceptDates(projectId)
  // Unlike the other hooks here this one takes no project id; the project travels in the payload
  // that presetToApplyPayload builds.
  const applyPreset = useApplyCalendarPreset()
  const clear = useClearCalendar(projectId)
  // Name of the preset applied last. It is set only after the mutation succeeds, so a failed
  // attempt is not announced to screen readers.
  const [applied, setApplied] = useState('')

  // Clearing waits for the user's answer, and declining leaves the calendar untouched.
  const empty = async () => {
    const isSure = await askToConfirm({
      title: t('timeSystem.overview.clearQuestion'),
      description: t('timeSystem.overview.clearDescription'),
      confirmText: t('timeSystem.overview.clear'),
    })
    if (isSure) clear.mutate()
  }

  const { months, weekdays, eras, intercalaryDays } = calendar
  // One non-empty list is enough. Moons and seasons come from their own reads and count as empty
  // while those have no data. The result decides whether the clear button is shown and is passed
  // to the preset selector.
  const hasData = [months, weekdays, eras, intercalaryDays, moons.data, seasons.data].some(
    list => list?.length,
  )
  // Sums the base length of each month; with no months the sum is 0.
  const monthDays = months.reduce((sum, month) => sum + baseMonthLength(month, calendar), 0)
  // Counts the days of a common year, so intercalary days marked as leap days are left out. Twelve
  // months of 30 days with five ordinary intercalary days and one leap day give 365, not 366.
  const yearDays = monthDays + intercalaryDays.filter(day => !day.is_leap_day).length
  // nothing is stored about the clock until the writer changes it
  const hoursPerDay = metrics.data?.hoursPerDay ?? 24
  // Zero and NaN both become null and read as "not set". This covers the monthly average of a
  // calendar that has weekdays but no months, which is 0 / 0. Other values are rounded to two
  // decimals at most, so 365 / 12 shows as 30.42 in English.
  const amount = (value: number) =>
    value ? value.toLocaleString(language, { maximumFractionDigits: 2 }) : null
  // Compares with undefined so that year 0, which is falsy, is still formatted.
  const yearText = (year: number | undefined) =>
    year === undefined ? null : formatYear(year, findEra(year, calendar), calendar)
  const years = datedYears(span.data, dates.data)
  // True when the range crosses from negative to positive years and there is no year 0 between
  // them. Missing settings count as having none. The total then drops the usual +1: from -5 to 10
  // there are 15 years without a year 0 and 16 with one.
  const lacksYearZero =
    years && years.earliestYear < 0 && years.latestYear > 0 && !calendar.settings?.year_zero_exists

  return (
    <SectionFrame
      title={t('common.overview')}
      description={t('timeSystem.overview.description')}
      loadingText={t('timeSystem.overview.loading')}
      reads={[calendarRead, moons, seasons, metrics, span, dates]}
    >
      <Block
        title={t('timeSystem.overview.quickStart')}
        description={t('timeSystem.overview.quickStartDescription')}
      >
        <div className="flex flex-wrap gap-2">
          <CalendarPresetSelector
            hasExistingData={hasData}
            isApplying={applyPreset.isPending}
            onSelect={preset =>
              applyPreset.mutate(presetToApplyPayload(preset, projectId), {
                onSuccess: () => setApplied(preset.name),
              })
            }
          />
          {hasData && (
            <Button variant="ghost" size="sm" disabled={clear.isPending} onClick={empty}>
              {t('timeSystem.overview.clear')}
            </Button>
          )}
          {/* announces changes of the figures below */}
          <p aria-live="polite" className="sr-only">
            {applied && t('timeSystem.presetSelector.applied', { preset: applied })}
          </p>
        </div>
      </Block>
      <Block title={t('timeSystem.overview.calendarStructure')}>
        {months.length + weekdays.length + intercalaryDays.length === 0 ? (
          <EmptyNote title={t('timeSystem.overview.calendarStructureEmptyTitle')}>
            {t('timeSystem.overview.calendarStructureEmptyDescription')}
          </EmptyNote>
        ) : (
          <Figures
            rows={[
              [t('timeSystem.overview.monthsPerYear'), amount(months.length)],
              [t('timeSystem.overview.daysPerWeek'), amount(weekdays.length)],
              [t('timeSystem.overview.daysPerMonthAverage'), amount(monthDays / months.length)],
              [t('common.shared.daysPerYear'), amount(yearDays)],
              [t('common.shared.hoursPerDay'), amount(hoursPerDay)],
              [t('timeSystem.overview.hoursPerYear'), amount(yearDays * hoursPerDay)],
            ]}
          />
        )}
      </Block>
      <Block title={t('timeSystem.overview.timelineRange')}>
        <Figures
          rows={[
            [t('timeSystem.overview.earliestDate'), yearText(years?.earliestYear)],
            [t('timeSystem.overview.latestDate'), yearText(years?.latestYear)],
            [
              t('timeSystem.overview.totalYears'),
              years
                ? amount(years.latestYear - years.earliestYear + (lacksYearZero ? 0 : 1))
                : null,
            ],
          ]}
        />
      </Block>
    </SectionFrame>
  )
}

/** The stored span knows eras and dated events only; the dates of the chronology widen it. */
function datedYears(
  span: ReturnType<typeof useYearSpan>['data'],
  entries: readonly ProjectDateEntry[] = [],
) {
  // Pools the span's two years with the start and end year of each entry, turns null into
  // undefined so one filter removes both kinds of gap, and sorts by number, as the default sort
  // compares text and would put 10 before 9. A span of 100 to 200 and an entry that starts in 50
  // and has no end give 50 to 200.
  const years = [span?.earliestYear, span?.latestYear]
    .concat(
      entries.flatMap(({ date }) => [date.start_year ?? undefined, date.end_year ?? undefined]),
    )
    .filter(year => year !== undefined)
    .sort((a, b) => a - b)
  // With a single known year, earliest and latest are the same and the total comes to 1. With none
  // the result is null, and all three range figures show as not set.
  return years.length > 0 ? { earliestYear: years[0]!, latestYear: years.at(-1)! } : null
}

/**
 * Row names serve as React keys, so they must differ within one table. A null figure gets the
 * muted "not set" text.
 */
function Figures({ rows }: { readonly rows: readonly (readonly [string, string | null])[] }) {
  const { t } = useTranslation()
  return (
    <dl className="divide-y divide-border">
      {rows.map(([name, figure]) => (
        <div key={name} className="flex h-9 items-center justify-between gap-4">
          <dt>{name}</dt>
          <dd className={figure ? 'font-semibold tabular-nums' : 'text-muted-foreground'}>
            {figure ?? t('timeSystem.overview.notSet')}
          </dd>
        </div>
      ))}
    </dl>
  )
}
