/*
 * Shows a date as a button and lets the writer pick another in a popover, which holds either the
 * calendar or a view from the caller. The value belongs to the caller: it is resolved from the
 * props at each render, and a pick goes back through `reportSelection`. Kept here are only whether
 * the popover is open and the first day of an unfinished range. `onPick` is the one way out for a
 * selection, whether it comes from the calendar or from closing the popover with a day pending.
 */
import Calendar03Icon from '@hugeicons/core-free-icons/Calendar03Icon'
import { useCalendar } from '@pages/foundation/data/calendar/calendar-queries'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { Button } from '@pages/foundation/kit/button'
import { mergeClassNames } from '@pages/foundation/kit/class-names'
import { Popover, PopoverContent, PopoverTrigger } from '@pages/foundation/kit/popups/popover'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { PickedDate } from '@shared/concepts/date-values'
import { type ReactNode, useState } from 'react'
import { PickerCalendar } from './picker/picker-calendar'
import {
  type PickerValueProps,
  pickerButtonLabel,
  reportSelection,
  resolvePickerSelection,
} from './picker/picker-value'
import type { Selection } from './picker/use-date-selection'
import { useOpeningDate } from './picker/use-opening-date'

type TimelineDatePickerProps = PickerValueProps & {
  readonly projectId: number | null | undefined
  readonly label?: string
  readonly placeholder?: string
  readonly buttonTestId?: string
  readonly className?: string
  readonly inputClassName?: string
  readonly disabled?: boolean
  readonly showSidebar?: boolean
  readonly showEra?: boolean
  /** A finished range always closes the popover. */
  readonly closeOnSelect?: boolean
  /**
   * Belongs to the calendar: it isn't shown when `popoverView` takes the calendar's place.
   */
  readonly calendarFooter?: ReactNode
  /** Shown in the popover instead of the calendar. */
  readonly popoverView?: ReactNode
}

/** A button that shows a date of the project's own calendar and opens a popover to pick one. */
export function TimelineDatePicker(props: TimelineDatePickerProps) {
  const { t } = useTranslation()
  // The key gives each project a popover of its own. Without it an open popover and a pending day
  // would be carried over into another project's calendar.
  return (
    <div className={mergeClassNames('grid min-w-0 grid-cols-1 gap-1', props.className)}>
      {props.label && <span className="text-muted-foreground text-xs">{props.label}</span>}
      {props.projectId ? (
        <PickerPopover key={props.projectId} {...props} projectId={props.projectId} />
      ) : (
        <span className="text-muted-foreground">{t('timeSystem.datePicker.noProject')}</span>
      )}
    </div>
  )
}

function PickerPopover(props: TimelineDatePickerProps & { readonly projectId: number }) {
  const { projectId, selectionMode: mode = 'single', showSidebar = true, showEra = true } = props
  const { t } = useTranslation()
  const { calendar, isLoading, error } = useCalendar(projectId)
  const [isOpen, setOpen] = useState(false)
  // Held here and not in the calendar, because `changeOpen` has to finish the range when the
  // popover closes.
  const [pending, setPending] = useState<PickedDate | null>(null)
  // Null when there is no value to show. The button then takes the placeholder in a muted colour
  // and gets no `aria-label`, so its text is its name.
  const valueText = pickerButtonLabel(props, calendar)
  const text = valueText ?? props.placeholder ?? t('timeSystem.datePicker.placeholder')

  // `||` lets an empty label fall back as well, so the popover isn't left without a name.
  const fieldName = props.label || t('timeSystem.datePicker.placeholder')

  const value = resolvePickerSelection(props, calendar)
  // A date to open at is needed only while the calendar is open without a value. With a value the
  // calendar has its place already.
  const opening = useOpeningDate(projectId, isOpen && !value && !props.popoverView)

  // The end of a range is remembered, or the start if there is no end. A yearly day isn't
  // remembered, as it has no year to open at. With `closeOnSelect` false, a single pick leaves the
  // popover open.
  function onPick(selection: Selection) {
    if (mode !== 'monthDay') opening.remember(selection.end ?? selection.start)
    reportSelection(props, selection, calendar)
    if (mode === 'range' || props.closeOnSelect !== false) setOpen(false)
  }

  /** Who picks one day and then clicks elsewhere means that day. Escape takes it back. */
  function changeOpen(isOpening: boolean, { reason }: { readonly reason: string }) {
    // If day 4 is pending and the writer clicks elsewhere, the range is reported as starting on
    // day 4 with no end. This has to come before `pending` is cleared.
    if (pending && !props.popoverView && reason !== 'escape-key') {
      onPick({ start: pending, end: null })
    }
    setPending(null)
    // Comes after `onPick`, which may also set the open state; the last call decides.
    setOpen(isOpening)
  }

  // A calendar that failed to load is reported inside the popover, so the button stays in place
  // and can still be pressed.
  const calendarView = error ? (
    <p role="alert" className="w-72 p-3 text-destructive">
      {t('timeSystem.datePicker.loadFailed')} {error.message}
    </p>
  ) : (
    <PickerCalendar
      {...{ projectId, calendar, mode, showSidebar, showEra, pending, setPending, onPick }}
      value={value}
      initialDate={opening.date}
    />
  )

  // `isOpen` may be true before anything shows: the popover waits for the calendar and for the
  // opening date. Meanwhile the button's value is only invisible, so it keeps its width. React
  // passes events up the component tree even out of a portal, so pointer presses are stopped at
  // the popover's edge.
  return (
    <Popover open={isOpen && !isLoading && !opening.isLoading} onOpenChange={changeOpen}>
      <PopoverTrigger
        disabled={props.disabled}
        render={
          <Button
            variant="outline"
            pressFeedback="none"
            title={text}
            // a year alone would be a button named "51"
            aria-label={valueText ? `${fieldName}: ${valueText}` : undefined}
            data-testid={props.buttonTestId}
            className={mergeClassNames(
              'min-w-0 justify-start font-normal',
              valueText === null && 'text-muted-foreground',
              props.inputClassName,
            )}
          />
        }
      >
        <LineIcon icon={Calendar03Icon} className="flex-none text-muted-foreground" />
        <span
          className={mergeClassNames('truncate', isLoading && valueText !== null && 'invisible')}
        >
          {text}
        </span>
      </PopoverTrigger>
      <PopoverContent
        variant="editorFlush"
        align="start"
        sideOffset={8}
        collisionPadding={12}
        aria-label={fieldName}
        className="max-w-[80vw] overflow-x-auto"
        onPointerDown={event => event.stopPropagation()}
      >
        {props.popoverView || (
          <>
            {calendarView}
            {props.calendarFooter && (
              <div className="border-border border-t p-2">{props.calendarFooter}</div>
            )}
          </>
        )}
      </PopoverContent>
    </Popover>
  )
}
