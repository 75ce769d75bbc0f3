/*
 * Puts arrows for stepping by year and by month around a title. The arrows only call
 * `shown.stepYear` and `shown.stepMonth`, which hold the rules: a month step past the last month
 * goes to the first month of the next year, a year step keeps the month, and neither leaves the
 * years the calendar allows.
 */
import ArrowLeftDoubleIcon from '@hugeicons/core-free-icons/ArrowLeftDoubleIcon'
import ArrowRightDoubleIcon from '@hugeicons/core-free-icons/ArrowRightDoubleIcon'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { Button } from '@pages/foundation/kit/button'
import { Glyph } from '@pages/foundation/kit/glyph'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { ReactNode } from 'react'
import type { ShownMonth } from './use-shown-month'

type MonthNavigationProps = {
  readonly shown: ShownMonth
  /**
   * Both kinds of arrows show unless turned off, for instance in a view of whole years, where
   * stepping by month would change nothing visible.
   */
  readonly stepsMonths?: boolean
  readonly stepsYears?: boolean
  /** The title between the arrows. */
  readonly children: ReactNode
}

export function MonthNavigation({
  shown,
  stepsMonths = true,
  stepsYears = true,
  children,
}: MonthNavigationProps) {
  const { t } = useTranslation()
  // The label is both the accessible name and the tooltip, because the button holds nothing but an
  // icon.
  const arrow = (label: string, step: () => void, icon: ReactNode) => (
    <Button variant="ghost" size="iconXs" aria-label={label} title={label} onClick={step}>
      {icon}
    </Button>
  )
  return (
    <nav
      aria-label={t('timeSystem.calendar.navigation')}
      className="flex min-w-0 flex-1 items-center"
    >
      {stepsYears &&
        arrow(
          t('timeSystem.calendar.previousYear'),
          () => shown.stepYear(-1),
          <LineIcon icon={ArrowLeftDoubleIcon} size={14} />,
        )}
      {stepsMonths &&
        arrow(
          t('common.shared.previousMonth'),
          () => shown.stepMonth(-1),
          <Glyph name="chevronLeft" />,
        )}
      <div className="@container flex min-w-0 flex-1 justify-center">{children}</div>
      {stepsMonths &&
        arrow(
          t('common.shared.nextMonth'),
          () => shown.stepMonth(1),
          <Glyph name="chevronRight" />,
        )}
      {stepsYears &&
        arrow(
          t('timeSystem.calendar.nextYear'),
          () => shown.stepYear(1),
          <LineIcon icon={ArrowRightDoubleIcon} size={14} />,
        )}
    </nav>
  )
}
