/*
 * Shows a month of the project's calendar with its days, a sidebar and a date format picker. The
 * outer component reads the calendar and deals with failure and loading; the inner one holds the
 * state and mounts only once there is a calendar. The year and month being shown come from one
 * hook, and the navigation, the chooser, the day grid and the sidebar all follow it, so they stay
 * on the same month.
 */
import { MonthNavigation } from '@pages/features/dates/choosers/month-navigation'
import { MonthYearChooser } from '@pages/features/dates/choosers/month-year-chooser'
import { useShownMonth } from '@pages/features/dates/choosers/use-shown-month'
import { CalendarSidebar } from '@pages/features/dates/grid/calendar-sidebar'
import { useWriteTimeSystemSettings } from '@pages/foundation/data/calendar/calendar-mutations'
import { useCalendar } from '@pages/foundation/data/calendar/calendar-queries'
import { Button } from '@pages/foundation/kit/button'
import { Captioned } from '@pages/foundation/kit/captioned'
import { Popover, PopoverContent, PopoverTrigger } from '@pages/foundation/kit/popups/popover'
import { useTranslation } from '@pages/foundation/texts/translate'
import { LoadFailure } from '@pages/workspace/page-frame/load-failure'
import type { Calendar } from '@shared/calendar/calendar'
import { formatWorldDate, formatYear } from '@shared/calendar/format-date'
import { useState } from 'react'
import type { SectionProps } from '../sections/section-frame'
import { DateFormatDropdown } from './date-format-dropdown'
import { SAMPLE_DATE } from './date-format-presets'
import { PreviewDays } from './preview-days'

/** One month of the calendar that is being edited, and the format of its dates. */
export function CalendarView({ projectId }: SectionProps) {
  const { calendar, ...read } = useCalendar(projectId)
  // The error is checked before loading, so a failed read shows its message and a retry instead of
  // a blank panel.
  if (read.error) return <LoadFailure error={read.error} onRetry={read.refetch} />
  return read.isLoading ? null : <LoadedView {...{ projectId, calendar }} />
}

/**
 * Kept apart from the reading component because its hooks need a loaded calendar and can't be
 * called after an early return.
 */
function LoadedView({ projectId, calendar }: SectionProps & { readonly calendar: Calendar }) {
  const { t } = useTranslation()
  const writeSettings = useWriteTimeSystemSettings(projectId)
  const shown = useShownMonth(calendar, null)
  // The popover is controlled so that choosing a month can close it from `onSelect`; left to
  // itself it would know only its own trigger and dismissal.
  const [isChoosing, setChoosing] = useState(false)
  // `month` can be missing, so it is tested before use. The grid needs both a month and at least
  // one weekday, and otherwise a hint takes its place. The format picker stays in either case, and
  // its example line needs only the month: it takes the fixed sample date but puts in the number
  // of the month on show, so the line changes as the user moves through the year.
  const { year, month, era } = shown
  return (
    <div className="flex min-h-full flex-col gap-4 p-4 pt-5">
      {month && calendar.weekdays.length > 0 ? (
        <>
          <div className="flex">
            <MonthNavigation shown={shown}>
              <Popover open={isChoosing} onOpenChange={setChoosing}>
                <PopoverTrigger
                  title={t('timeSystem.calendar.chooseMonthAndYear')}
                  render={
                    <Button
                      variant="ghost"
                      className="min-w-0 shrink font-medium font-serif text-foreground text-lg"
                    />
                  }
                >
                  <span className="truncate">{month.name}</span>{' '}
                  <span className="max-w-32 flex-none truncate">
                    {formatYear(year, era, calendar)}
                  </span>
                </PopoverTrigger>
                <PopoverContent
                  aria-label={t('timeSystem.calendar.chooseMonthAndYear')}
                  className="w-80"
                >
                  <MonthYearChooser
                    {...{ calendar, shown }}
                    selectLabel={t('timeSystem.calendar.select')}
                    onSelect={() => setChoosing(false)}
                  />
                </PopoverContent>
              </Popover>
            </MonthNavigation>
          </div>
          <PreviewDays {...{ projectId, calendar, year, month }} />
          <CalendarSidebar
            {...{ projectId, calendar, year, month }}
            className="grid flex-1 grid-cols-2 gap-8 border-border border-t px-2 pt-4"
          />
        </>
      ) : (
        <p className="m-auto max-w-64 text-center text-base text-muted-foreground">
          {t('timeSystem.editor.previewEmpty')}
        </p>
      )}
      <Captioned caption={t('common.shared.dateFormat')}>
        <DateFormatDropdown calendar={calendar} onFormatChange={writeSettings.mutate} />
        {month && (
          <p className="truncate text-muted-foreground text-xs">
            {t('timeSystem.calendar.formatPreview')}:{' '}
            {formatWorldDate({ ...SAMPLE_DATE, month: month.number }, calendar).medium}
          </p>
        )}
      </Captioned>
    </div>
  )
}
