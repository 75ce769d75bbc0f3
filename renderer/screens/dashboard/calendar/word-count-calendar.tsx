/*
 * Shows a project's daily writing as a heatmap of one year, with a year picker and a tooltip for
 * each day. The daily counts supply the cells, the years on offer and the tooltip's figures.
 */
import { WordActivityGraph } from '@pages/features/writing-stats/heatmap/word-activity-graph'
import { YearSelect } from '@pages/features/writing-stats/heatmap/year-select'
import { useDailyWordCounts } from '@pages/foundation/data/stats/writing-stats'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useAtom } from 'jotai'
import { useMemo } from 'react'
import { selectedYearAtom } from '../dashboard-preferences'
import { SectionHeading } from '../dashboard-section'
import { DayActivityDetails } from './day-activity-details'

export function WordCountCalendar({ projectId }: { readonly projectId: number }) {
  const { t } = useTranslation()
  const [chosenYear, chooseYear] = useAtom(selectedYearAtom)
  const { data: counts, isLoading, isError } = useDailyWordCounts(projectId)
  // The graph colours by `value`, so the activity score is copied there; the other fields stay for
  // the tooltip. The memo keeps the array the same until the counts change.
  const days = useMemo(
    () => (counts ?? []).map(day => ({ ...day, value: day.activityScore })),
    [counts],
  )
  const years = [...new Set(days.map(({ date }) => Number(date.slice(0, 4))))].sort((a, b) => b - a)
  // With data for 2025 and 2023, a stored 2024 shows 2025, without overwriting the stored choice.
  // Without data the stored year stays.
  const year = years.includes(chosenYear) ? chosenYear : (years[0] ?? chosenYear)
  return (
    <WordActivityGraph
      {...{ days, year, isLoading, isError }}
      heading={<SectionHeading>{t('dashboard.wordCountCalendar.title')}</SectionHeading>}
      headerActions={<YearSelect years={years} year={year} onChange={chooseYear} />}
      renderDayTooltip={({ date, value }) => (
        <DayActivityDetails
          projectId={projectId}
          date={date}
          day={value > 0 ? days.find(day => day.date === date) : undefined}
        />
      )}
    />
  )
}
