/*
 * Lets the writer pick a month, year and era by wheel or by typing a year, then confirm with a
 * button. Wheels and input change the same `shown` at once, and `onSelect` carries no value, so
 * the caller reads the choice from `shown`. Before confirming, wheels still in motion have to be
 * finished: pressing the pointer on the button does so ahead of its click, and Enter on the wheels
 * does so itself.
 */
import { Button } from '@pages/foundation/kit/button'
import type { DetentWheelHandle } from '@pages/foundation/kit/wheel/detent-wheel'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { Calendar } from '@shared/calendar/calendar'
import { type KeyboardEvent, useRef } from 'react'
import { flushSync } from 'react-dom'
import { EraWheel, MonthWheel, YearWheel } from './calendar-wheels'
import { JumpToYearInput } from './jump-to-year-input'
import type { ShownMonth } from './use-shown-month'

type MonthYearChooserProps = {
  readonly calendar: Calendar
  readonly shown: ShownMonth
  readonly showMonth?: boolean
  readonly showEra?: boolean
  readonly selectLabel: string
  readonly selectDisabled?: boolean
  readonly onSelect: () => void
}

export function MonthYearChooser(props: MonthYearChooserProps) {
  const { calendar, shown, showMonth = true, showEra = true } = props
  const { t } = useTranslation()
  const monthWheel = useRef<DetentWheelHandle>(null)
  const yearWheel = useRef<DetentWheelHandle>(null)
  const eraWheel = useRef<DetentWheelHandle>(null)
  const selectButton = useRef<HTMLButtonElement>(null)
  // A calendar without months gets no month wheel, and the section is then labelled as a choice of
  // year only.
  const hasMonths = showMonth && calendar.months.length > 0

  // A wheel reports its item when it comes to rest, and the writer may confirm before that.
  const finishWheels = () => {
    // A wheel that is not rendered has a null ref and is skipped.
    for (const wheel of [monthWheel, yearWheel, eraWheel]) wheel.current?.finish()
  }
  const confirmOnEnter = (event: KeyboardEvent) => {
    if (event.key !== 'Enter') return
    // Keeps Enter from also doing its default action on the focused element.
    event.preventDefault()
    // Renders the finished wheels' values before the click. Without it, the click would still run
    // the `onSelect` of the previous render, with the old month or year.
    flushSync(finishWheels)
    // Clicks the button instead of calling `onSelect`, so Enter does nothing while the button is
    // disabled.
    selectButton.current?.click()
  }

  return (
    <section
      aria-label={t(`timeSystem.calendar.${hasMonths ? 'chooseMonthAndYear' : 'chooseYear'}`)}
      className="grid grid-cols-1 gap-2"
    >
      {/* biome-ignore lint/a11y/noStaticElementInteractions: it hears Enter from the wheels inside */}
      <div className="relative flex" onKeyDown={confirmOnEnter}>
        <div className="absolute inset-x-0 top-1/2 h-8 -translate-y-1/2 rounded-md bg-(--wash)" />
        {hasMonths && <MonthWheel ref={monthWheel} {...{ calendar, shown }} className="flex-3" />}
        <YearWheel ref={yearWheel} {...{ calendar, shown }} className="flex-2" />
        {showEra && calendar.eras.length > 0 && (
          <EraWheel ref={eraWheel} {...{ calendar, shown }} className="flex-2" />
        )}
      </div>
      <div className="flex gap-2">
        <JumpToYearInput calendar={calendar} shown={shown} />
        <Button
          ref={selectButton}
          size="sm"
          className="flex-1"
          disabled={props.selectDisabled}
          onPointerDown={finishWheels}
          onClick={props.onSelect}
        >
          {props.selectLabel}
        </Button>
      </div>
    </section>
  )
}
