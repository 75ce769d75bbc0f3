/*
 * Draws one month of the calendar preview as a grid of days, with moon and other day markers, leap
 * days and custom days. PreviewDays gathers the data for the month once, and its renderDay then
 * picks out what belongs to each cell that the grid hands it. A day with custom days becomes the
 * trigger of a popover: EventMarks draws the sign in its corner and EventList the content that
 * opens. Both get the same filtered list, so the sign and the list agree.
 */
import { customDaysOf } from '@pages/features/dates/grid/calendar-sidebar'
import { MonthDayGrid } from '@pages/features/dates/grid/month-day-grid'
import { TimelineDayCell } from '@pages/features/dates/grid/timeline-day-cell'
import { useDayMarkers } from '@pages/features/dates/grid/use-day-markers'
import { useCustomDays } from '@pages/foundation/data/calendar/calendar-queries'
import {
  Popover,
  PopoverContent,
  PopoverTitle,
  PopoverTrigger,
} from '@pages/foundation/kit/popups/popover'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { Calendar, CustomDay, Month } from '@shared/calendar/calendar'
import type { MonthGridCell } from '@shared/calendar/month-grid'
import { leapDayPositionsInMonth } from '@shared/calendar/months'

/**
 * Up to three custom days show as one dot each; a fourth replaces the dots with a single badge
 * that holds the number 4.
 */
const MAX_DOTS = 3

type PreviewDaysProps = {
  readonly projectId: number
  readonly calendar: Calendar
  readonly year: number
  readonly month: Month
}

/** The month's grid with its leap days marked; a day with custom days opens a list of them. */
export function PreviewDays({ projectId, calendar, year, month }: PreviewDaysProps) {
  const { t } = useTranslation()
  const markersOf = useDayMarkers(projectId, calendar, year, month)
  // Until the custom days are loaded the list is empty, so the grid can already be drawn without
  // them.
  const customDays = customDaysOf(useCustomDays(projectId).data ?? [], year, month)
  const leapDays = leapDayPositionsInMonth(year, month, calendar)

  function renderDay(cell: MonthGridCell) {
    // A cell of a neighbouring month has a day number too, so without this check its 30 would show
    // the custom days of the 30th of this month.
    const events = cell.isCurrentMonth ? customDays.filter(day => day.day === cell.day) : []
    const isLeapDay = cell.isCurrentMonth && leapDays.includes(cell.day)
    // The dots carry no text, so the cell's label names the leap day and each custom day along
    // with the day itself.
    const name = [
      t('timeSystem.datePicker.dayLabel', { day: cell.day }),
      ...(isLeapDay ? [t('timeSystem.calendar.leap')] : []),
      ...events.map(event => event.name),
    ]
    const dayCell = (
      <TimelineDayCell
        aria-label={name.join(', ')}
        cell={cell}
        markers={markersOf(cell)}
        maxMoonMarkers={2}
        className={
          events.length > 0 ? 'bg-primary/10' : cell.isCurrentMonth ? 'bg-foreground/3' : undefined
        }
      >
        {isLeapDay && (
          <span
            className="absolute bottom-0 left-1 text-2xs text-primary-text"
            data-badge={t('timeSystem.calendar.leap')}
          />
        )}
        {events.length > 0 && <EventMarks events={events} />}
      </TimelineDayCell>
    )
    // A day without custom days stays a plain cell, so it has nothing to open. This also means
    // that EventList gets at least one event.
    if (events.length === 0) return dayCell
    // The key holds the month's id as well as the day, so that a popover left open on the 5th is
    // not carried over to the 5th of another month.
    return (
      <Popover key={`${month.id}-${cell.day}`}>
        <PopoverTrigger render={dayCell} />
        <EventList events={events} />
      </Popover>
    )
  }

  return (
    <MonthDayGrid
      {...{ calendar, year, month, renderDay }}
      className="max-h-[440px] flex-none gap-x-0.5 [--day-height:52px]"
    />
  )
}

type EventsProps = { readonly events: readonly CustomDay[] }

const EventMarks = ({ events }: EventsProps) => (
  <span className="absolute top-1.5 right-1.5 flex gap-0.5">
    {events.length > MAX_DOTS ? (
      <span
        className="min-w-4 rounded-full bg-primary text-2xs text-primary-foreground"
        data-badge={events.length}
      />
    ) : (
      events.map(event => <span key={event.id} className="size-1.5 rounded-full bg-primary" />)
    )}
  </span>
)

function EventList({ events }: EventsProps) {
  const { t } = useTranslation()
  // A single event gives the popover its title, so its name is not repeated in the list. With
  // several, the title is their count and each item shows its own name. An item left with neither
  // name, category nor description is hidden by its empty:hidden class.
  const isSeveral = events.length > 1
  return (
    <PopoverContent side="right" className="max-h-96 w-80 gap-0">
      <PopoverTitle className="font-semibold">
        {isSeveral ? t('timeSystem.calendar.events', { count: events.length }) : events[0]!.name}
      </PopoverTitle>
      <ul className="divide-y divide-border">
        {events.map(({ id, name, category, description }) => (
          <li key={id} className="py-1.5 empty:hidden">
            {isSeveral && <p>{name}</p>}
            {category && <p className="text-muted-foreground text-xs capitalize">{category}</p>}
            {description && (
              <p className="whitespace-pre-line text-muted-foreground">{description}</p>
            )}
          </li>
        ))}
      </ul>
    </PopoverContent>
  )
}
