/*
 * Shows the special days and the custom days of a project as two lists, with a button to add to
 * each. Each list has its own useOpenRow, which remembers the open row and is also handed to the
 * create call, so that a day opens as soon as it has been created. The rows get their open state
 * and their toggle from propsOf and do their own saving and deleting.
 */
import {
  useCreateDay,
  useCreateIntercalaryDay,
} from '@pages/foundation/data/calendar/calendar-mutations'
import { useCalendar, useCustomDays } from '@pages/foundation/data/calendar/calendar-queries'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useState } from 'react'
import { AnimatedList } from '../list/animated-list'
import { CustomDayRow } from './custom-day-row'
import { AddButton, Block, EmptyNote, SectionFrame, type SectionProps } from './section-frame'
import { SpecialDayRow } from './special-day-row'

/** At most one row of a list is open; a new row opens. */
function useOpenRow() {
  // Id and isNew live in one state, so opening a row closes the one before it and its isNew mark
  // goes with it.
  const [open, setOpen] = useState<{ readonly id: number; readonly isNew: boolean } | null>(null)
  // This object is passed whole as the second argument of mutate, which is why the callback has to
  // be called onSuccess.
  return {
    onSuccess: ({ id }: { readonly id: number }) => setOpen({ id, isNew: true }),
    // While nothing is open, open?.id is undefined and equals no id, so each row is closed.
    propsOf: (id: number) => ({
      isOpen: id === open?.id,
      isNew: id === open?.id && open.isNew,
      // Toggling the open row closes it. Opening a row by hand sets isNew to false, so a row just
      // created counts as new only until it is closed or another one opens.
      onToggle: () => setOpen(id === open?.id ? null : { id, isNew: false }),
    }),
  }
}

export function DaysSection({ projectId }: SectionProps) {
  const { t } = useTranslation()
  // The calendar is taken out and the rest of the read goes to SectionFrame, together with the
  // read of the custom days.
  const { calendar, ...calendarRead } = useCalendar(projectId)
  const read = useCustomDays(projectId)
  const createSpecial = useCreateIntercalaryDay(projectId)
  const createCustom = useCreateDay(projectId)
  // The two lists have separate states, so a special and a custom day can be open together, and
  // equal ids in both lists don't open each other.
  const openSpecial = useOpenRow()
  const openCustom = useOpenRow()
  const specialDays = calendar.intercalaryDays
  const customDays = read.data ?? []
  // With two custom days present the next one is named "Custom Day 3" and gets the number 3.
  const number = customDays.length + 1
  return (
    <SectionFrame
      title={t('common.days')}
      description={t('timeSystem.days.description')}
      loadingText={t('timeSystem.days.loading')}
      reads={[read, calendarRead]}
      actions={
        <>
          <AddButton
            variant="outline"
            onClick={() =>
              createSpecial.mutate({ name: `Special Day ${specialDays.length + 1}` }, openSpecial)
            }
          >
            {t('timeSystem.days.addSpecialDay')}
          </AddButton>
          <AddButton
            onClick={() =>
              createCustom.mutate({ name: `Custom Day ${number}`, number }, openCustom)
            }
          >
            {t('timeSystem.days.addCustomDay')}
          </AddButton>
        </>
      }
    >
      <Block
        title={t('common.shared.specialDays')}
        description={t('timeSystem.days.specialDaysDescription')}
      >
        {specialDays.length === 0 && <EmptyNote title={t('timeSystem.days.noSpecialDays')} />}
        <AnimatedList className="gap-0">
          {specialDays.map(day => (
            <SpecialDayRow
              key={day.id}
              {...{ projectId, calendar, day }}
              {...openSpecial.propsOf(day.id)}
            />
          ))}
        </AnimatedList>
      </Block>
      <Block
        title={t('common.shared.customDays')}
        description={t('timeSystem.days.customDaysDescription')}
      >
        {customDays.length === 0 && (
          <EmptyNote title={t('timeSystem.days.noCustomDays')}>
            {t('timeSystem.days.noCustomDaysDescription')}
          </EmptyNote>
        )}
        <AnimatedList className="gap-0">
          {customDays.map(day => (
            <CustomDayRow
              key={day.id}
              {...{ projectId, calendar, day }}
              {...openCustom.propsOf(day.id)}
            />
          ))}
        </AnimatedList>
      </Block>
    </SectionFrame>
  )
}
