import { type ChevronProps, DayPicker } from 'react-day-picker'
import { getDateLocale } from '../../texts/interface-language'
import { buttonVariants } from '../button'
import { Glyph } from '../glyph'

const navigationButton = buttonVariants({ variant: 'ghost', size: 'iconSm' })

const classNames = {
  months: 'relative',
  nav: 'absolute inset-x-0 top-0 flex justify-between',
  button_previous: navigationButton,
  button_next: navigationButton,
  month_caption: 'mb-1 grid h-7 place-items-center font-semibold',
  weekday: 'h-7 text-xs font-normal text-muted-foreground',
  day_button: 'size-8 rounded-md tabular-nums hover:bg-(--wash)',
  outside: 'text-muted-foreground',
  today: 'font-semibold underline underline-offset-4',
  selected: '*:bg-primary! *:text-primary-foreground',
}

const components = {
  Chevron: ({ orientation }: ChevronProps) => (
    <Glyph name={orientation === 'left' ? 'chevronLeft' : 'chevronRight'} />
  ),
}

type Props = { readonly selected: Date | undefined; readonly onSelect: (day: Date) => void }

/** A month of the real calendar, from which one day is picked. */
export function DatePickerCalendar({ selected, onSelect }: Props) {
  const locale = getDateLocale()
  const formatters = {
    formatCaption: (month: Date) =>
      month.toLocaleDateString(locale, { month: 'long', year: 'numeric' }),
    formatWeekdayName: (day: Date) => day.toLocaleDateString(locale, { weekday: 'narrow' }),
  }
  const labels = {
    labelDayButton: (day: Date) => day.toLocaleDateString(locale, { dateStyle: 'full' }),
  }
  return (
    <DayPicker
      mode="single"
      required
      autoFocus
      fixedWeeks
      showOutsideDays
      defaultMonth={selected}
      {...{ selected, onSelect, classNames, components, formatters, labels }}
    />
  )
}
