/*
 * Lists a project's seasons as rows with a colour, a name, a description and a day range, and lets
 * rows be added and deleted. The rows come from the seasons query, while the calendar query
 * supplies the months by which a range is worked out and labelled. Each control sends its own
 * change through the update mutation together with the row's id. A range is converted on both
 * ways: seasonRange turns the stored row into a range or null, the picker in the popover reports a
 * new one, and toFields flattens that into the fields of the write.
 */
import Calendar03Icon from '@hugeicons/core-free-icons/Calendar03Icon'
import SunCloud02Icon from '@hugeicons/core-free-icons/SunCloud02Icon'
import {
  useCreateSeason,
  useDeleteSeason,
  useUpdateSeason,
} from '@pages/foundation/data/calendar/calendar-mutations'
import { useCalendar, useSeasons } from '@pages/foundation/data/calendar/calendar-queries'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { Button } from '@pages/foundation/kit/button'
import { Popover, PopoverContent, PopoverTrigger } from '@pages/foundation/kit/popups/popover'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { Calendar } from '@shared/calendar/calendar'
import { findMonthByNumber } from '@shared/calendar/months'
import { type SeasonDay, type SeasonRange, seasonRange } from '@shared/calendar/seasons'
import { useState } from 'react'
import { AnimatedList } from '../list/animated-list'
import { ColorButton, nextColor } from '../list/color-button'
import { CommitOnBlurField } from '../list/commit-on-blur-field'
import { RowActionsMenu } from '../list/row-actions-menu'
import { useNewRow } from '../list/use-new-row'
import { SeasonDatePicker } from './season-date-picker'
import { AddButton, EmptyNote, SectionFrame, type SectionProps } from './section-frame'

/**
 * Names all four fields even for a null range, so an update never carries half a range and
 * clearing writes four nulls. A range from day 5 of month 2 to day 9 of month 4 gives startMonth
 * 2, startDay 5, endMonth 4 and endDay 9.
 */
const toFields = (range: SeasonRange | null) => ({
  startMonth: range?.start.month ?? null,
  startDay: range?.start.day ?? null,
  endMonth: range?.end.month ?? null,
  endDay: range?.end.day ?? null,
})

export function SeasonsSection({ projectId }: SectionProps) {
  const { t } = useTranslation()
  const read = useSeasons(projectId)
  // Everything but the calendar itself is the state of the read. It goes to SectionFrame as a
  // second read, so no row shows before the months are known.
  const { calendar, ...calendarRead } = useCalendar(projectId)
  const create = useCreateSeason(projectId)
  const update = useUpdateSeason(projectId)
  const remove = useDeleteSeason(projectId)
  const newRow = useNewRow()
  // The children below are built on each render, even while SectionFrame shows its loading text
  // instead of them, so missing data needs an empty list in its place.
  const seasons = read.data ?? []
  // The colour follows from the number of seasons: with three rows, nextColor gets 3. The mutation
  // is handed to newRow instead of being called here, because newRow.isNew later tells the name
  // field whether its row was just added.
  const add = () =>
    newRow.add(create.mutateAsync, {
      name: t('timeSystem.seasons.newSeason'),
      color: nextColor(seasons.length),
    })
  return (
    <SectionFrame
      title={t('common.shared.seasons')}
      description={t('timeSystem.seasons.description')}
      loadingText={t('timeSystem.seasons.loading')}
      reads={[read, calendarRead]}
      actions={<AddButton onClick={add}>{t('timeSystem.seasons.addSeason')}</AddButton>}
    >
      {seasons.length === 0 ? (
        <EmptyNote title={t('common.empty')} />
      ) : (
        <AnimatedList className="gap-6">
          {seasons.map(({ id, ...season }) => (
            <div key={id} className="grid grid-cols-[auto_minmax(0,1fr)_auto] items-center gap-2">
              <ColorButton
                icon={SunCloud02Icon}
                color={season.color}
                onChange={color => update.mutate({ id, color })}
              />
              <CommitOnBlurField
                label={t('timeSystem.seasons.seasonNamePlaceholder')}
                isNew={newRow.isNew(id)}
                value={season.name}
                onCommit={name => update.mutateAsync({ id, name })}
              />
              <div className="col-start-2 row-start-2 grid grid-cols-1 gap-2">
                <CommitOnBlurField
                  label={t('common.description')}
                  value={season.description}
                  onCommit={description => update.mutateAsync({ id, description })}
                />
                <SeasonRangeField
                  calendar={calendar}
                  range={seasonRange(season, calendar)}
                  onRangeChange={range => update.mutate({ id, ...toFields(range) })}
                />
              </div>
              <RowActionsMenu name={season.name} onDelete={() => remove.mutate(id)} />
            </div>
          ))}
        </AnimatedList>
      )}
    </SectionFrame>
  )
}

/**
 * The range is what the stored row says, not a draft: the text on the button changes only when the
 * parent passes another range.
 */
type SeasonRangeFieldProps = {
  readonly calendar: Calendar
  readonly range: SeasonRange | null
  readonly onRangeChange: (range: SeasonRange | null) => void
}

function SeasonRangeField({ calendar, range, onRangeChange }: SeasonRangeFieldProps) {
  const { t } = useTranslation()
  const [isOpen, setOpen] = useState(false)
  // Without months there is no day to pick, so a hint takes the place of the button. The return
  // must stay below the hooks, which have to run in the same order on every render, with or
  // without months.
  if (calendar.months.length === 0)
    return <p className="text-muted-foreground">{t('timeSystem.seasons.configureMonthsFirst')}</p>
  // Both ends of the range must name a month that calendar.months holds, since the result of the
  // lookup is used without a check. The range and the months therefore have to come from the same
  // calendar.
  const dayText = ({ month, day }: SeasonDay) =>
    t('timeSystem.seasonDatePicker.dayLabel', {
      month: findMonthByNumber(calendar.months, month)!.name,
      day,
    })
  return (
    <Popover open={isOpen} onOpenChange={setOpen}>
      <PopoverTrigger
        render={
          <Button variant="outline" pressFeedback="none" className="justify-start font-normal" />
        }
      >
        <LineIcon icon={Calendar03Icon} className="flex-none text-muted-foreground" />
        <span className={range ? 'truncate' : 'text-muted-foreground'}>
          {range
            ? `${dayText(range.start)} → ${dayText(range.end)}`
            : t('timeSystem.seasons.pickRange')}
        </span>
      </PopoverTrigger>
      <PopoverContent
        aria-label={t('timeSystem.seasons.season')}
        align="start"
        sideOffset={8}
        collisionPadding={16}
        className="max-h-[min(30rem,var(--available-height))] w-[min(22rem,100vw-2rem)] p-3"
      >
        <SeasonDatePicker
          {...{ calendar, range }}
          onRangeChange={picked => {
            // The write is started but not awaited, so the popover closes at once, whatever
            // becomes of the write. One call ends the picking, which is why the picker has to
            // report a range with both ends, or null.
            onRangeChange(picked)
            setOpen(false)
          }}
        />
      </PopoverContent>
    </Popover>
  )
}
