/*
 * Edits one era in place: colour, name, abbreviation, first and last year, with a menu to turn its
 * direction or delete it. Stored years carry a sign, negative for a backward era, while the fields
 * show them without it. Typed text passes through readYear, which puts the sign back, and the
 * start year also through the limits of the calendar before it is saved. Each change is sent as an
 * update of just the fields concerned.
 */
import ArrowLeftRightIcon from '@hugeicons/core-free-icons/ArrowLeftRightIcon'
import Orbit01Icon from '@hugeicons/core-free-icons/Orbit01Icon'
import {
  type FieldsOf,
  useDeleteEra,
  useUpdateEra,
} from '@pages/foundation/data/calendar/calendar-mutations'
import { Captioned } from '@pages/foundation/kit/captioned'
import { StoredInput } from '@pages/foundation/kit/fields/stored-input'
import { toast } from '@pages/foundation/kit/popups/toast'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { Calendar, Era } from '@shared/calendar/calendar'
import { normalizeTypedYear } from '@shared/calendar/era-years'
import { getEraAnchorYear } from '@shared/calendar/eras'
import { ColorButton } from '../list/color-button'
import { CommitOnBlurField } from '../list/commit-on-blur-field'
import { RowActionsMenu } from '../list/row-actions-menu'
import type { SectionProps } from './section-frame'

type EraRowProps = SectionProps & {
  readonly era: Era
  readonly calendar: Calendar
  readonly isNew: boolean
}

const YEAR_FIELD = {
  type: 'number',
  min: 1,
  className: 'number-field text-end tabular-nums',
  // Shows a stored -500 as 500, and a missing year as an empty field.
  write: (year: number | null) => (year === null ? '' : String(Math.abs(year))),
}

/** The writer types years as positive counts; the era's direction gives them their sign. */
export function EraRow({ projectId, era, calendar, isNew }: EraRowProps) {
  const { t } = useTranslation()
  const update = useUpdateEra(projectId)
  const remove = useDeleteEra(projectId)
  const { id } = era
  const sign = era.is_backward ? -1 : 1
  // An era without an anchor year is shown as starting in year 1. Start and end are kept without
  // their sign here, so that turnAround can give them the opposite one.
  const start = Math.abs(getEraAnchorYear(era) ?? 1)
  const end = era.end_year === null ? null : Math.abs(era.end_year)

  // A failed save resolves to false instead of rejecting, so the year fields get an answer and no
  // rejection is left unhandled.
  const save = (fields: Partial<FieldsOf<'updateEra'>>) =>
    // the request has told the writer
    update.mutateAsync({ id, ...fields }).catch(() => false)
  // Text that doesn't start with a number gives null, which for the end year means that it is
  // cleared. The sign comes from the era alone: if the normalized year is 500, a backward era gets
  // -500, and a typed minus makes no difference.
  const readYear = (text: string) => {
    const typed = Number.parseInt(text, 10)
    return Number.isNaN(typed) ? null : sign * Math.abs(normalizeTypedYear(typed))
  }

  // Unlike the end year, the start can't be cleared, so an empty field gives undefined, as does a
  // year outside the limits after its message.
  function readStart(text: string) {
    const year = readYear(text)
    if (year === null) return undefined
    // A limit that is not set takes the value of the year itself, so its comparison below can't
    // fail.
    const earliest = calendar.settings?.earliest_date_year ?? year
    const latest = calendar.settings?.latest_date_year ?? year
    if (year < earliest)
      return void toast.error(t('timeSystem.eras.errorEarlierThanMin', { year: earliest }))
    if (year > latest)
      return void toast.error(t('timeSystem.eras.errorLaterThanMax', { year: latest }))
    return year
  }
  // The start is stored twice, as a plain year and as a date, and both must change together. The
  // date is set to day 1 of the first month, or to no month if the calendar has none.
  const saveStart = (year: number) => {
    const startDateMonth = calendar.months[0]?.id ?? null
    return save({ startsAtYear: year, startDateYear: year, startDateMonth, startDateDay: 1 })
  }

  // Direction and years go into one update, because a backward era with positive years would
  // contradict itself. A forward era from 1001 to 1500 becomes a backward one from -1001 to -1500.
  // The test on end keeps a missing end year null; without it, null would be turned into a zero.
  const turnAround = () =>
    update.mutate({
      id,
      isBackward: !era.is_backward,
      startsAtYear: -sign * start,
      startDateYear: -sign * start,
      endYear: end && -sign * end,
    })

  return (
    <div className="grid grid-cols-[auto_minmax(0,1fr)_auto] items-center gap-2">
      <ColorButton
        icon={Orbit01Icon}
        color={era.color}
        onChange={color => update.mutate({ id, color })}
      />
      <CommitOnBlurField
        label={t('timeSystem.eras.eraNamePlaceholder')}
        isNew={isNew}
        value={era.name}
        onCommit={name => update.mutateAsync({ id, name })}
      />
      <div className="col-start-2 row-start-2 grid grid-cols-3 gap-2">
        <Captioned caption={t('common.abbreviation')}>
          <CommitOnBlurField
            label={t('common.abbreviation')}
            placeholder=""
            value={era.abbreviation}
            onCommit={abbreviation =>
              update.mutateAsync({ id, abbreviation: abbreviation || null })
            }
          />
        </Captioned>
        <Captioned caption={t('timeSystem.eras.startYearPlaceholder')}>
          <StoredInput
            {...YEAR_FIELD}
            aria-label={t('timeSystem.eras.startYearPlaceholder')}
            value={sign * start}
            read={readStart}
            store={saveStart}
          />
        </Captioned>
        <Captioned caption={t('timeSystem.eras.endYear')}>
          <StoredInput
            {...YEAR_FIELD}
            aria-label={t('timeSystem.eras.endYear')}
            placeholder={t('timeSystem.overview.notSet')}
            value={era.end_year}
            read={readYear}
            store={endYear => save({ endYear })}
          />
        </Captioned>
      </div>
      <RowActionsMenu
        name={era.name}
        actions={[
          {
            label: t(`timeSystem.eras.${era.is_backward ? 'moveToForward' : 'moveToBackward'}`),
            icon: ArrowLeftRightIcon,
            onClick: turnAround,
          },
        ]}
        onDelete={() => remove.mutate(id)}
      />
    </div>
  )
}
