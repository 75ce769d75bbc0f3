/*
 * Shows and edits the eras of a project's calendar: a band on top, one list per direction, and a
 * switch for whether years continue across eras. All of it is derived from a single calendar read,
 * so the lists, the band and the switch change when that read does, and the component keeps no
 * copy of the eras. Writes go out through mutations, and a created era passes through the new-row
 * helper so that its row can be told apart when it appears.
 */
import {
  useCreateEra,
  useWriteTimeSystemSettings,
} from '@pages/foundation/data/calendar/calendar-mutations'
import { useCalendar } from '@pages/foundation/data/calendar/calendar-queries'
import { Switch } from '@pages/foundation/kit/fields/switch'
import { useTranslation } from '@pages/foundation/texts/translate'
import { SettingRow } from '@pages/workspace/settings/setting-row'
import { computeEraRanges } from '@shared/calendar/eras'
import { AnimatedList } from '../list/animated-list'
import { nextColor } from '../list/color-button'
import { useNewRow } from '../list/use-new-row'
import { EraBand } from './era-band'
import { EraRow } from './era-row'
import { AddButton, Block, EmptyNote, SectionFrame, type SectionProps } from './section-frame'

export function ErasSection({ projectId }: SectionProps) {
  const { t } = useTranslation()
  // The calendar is taken out for use here, and the rest of the query result goes to SectionFrame
  // as the read it reports on.
  const { calendar, ...read } = useCalendar(projectId)
  const create = useCreateEra(projectId)
  const writeSettings = useWriteTimeSystemSettings(projectId)
  const newRow = useNewRow()
  // Only the era of each range is kept, in the order computeEraRanges gives; filter preserves that
  // order in both lists below.
  const eras = computeEraRanges(calendar).map(range => range.era)
  const backward = eras.filter(era => era.is_backward)
  const forward = eras.filter(era => !era.is_backward)

  // Call this as a plain function, not as a component: a component defined during render would
  // have a new type each time, and React would remount the rows and drop their state. The colour
  // is picked from the count of both directions, so two backward and three forward eras give
  // nextColor(5) in either list.
  const list = (isBackward: boolean) => (
    <>
      <AnimatedList className="gap-4 empty:hidden">
        {(isBackward ? backward : forward).map(era => (
          <EraRow key={era.id} {...{ projectId, era, calendar }} isNew={newRow.isNew(era.id)} />
        ))}
      </AnimatedList>
      <AddButton
        variant="outline"
        className="border-dashed"
        onClick={() =>
          newRow.add(create.mutateAsync, {
            name: t('timeSystem.eras.newEra'),
            isBackward,
            color: nextColor(eras.length),
          })
        }
      >
        {t(`timeSystem.eras.${isBackward ? 'addBackwardEra' : 'addForwardEra'}`)}
      </AddButton>
    </>
  )

  // The setting is stored as a number, so the switch compares with 1, and missing settings show as
  // off.
  return (
    <SectionFrame
      title={t('common.eras')}
      description={t('timeSystem.eras.description')}
      loadingText={t('timeSystem.eras.loading')}
      reads={[read]}
    >
      {eras.length === 0 ? (
        <EmptyNote title={t('timeSystem.eras.noErasDefined')} />
      ) : (
        <EraBand {...{ backward, forward }} />
      )}
      <Block
        title={t('common.shared.backward')}
        description={t('timeSystem.eras.backwardResetHint')}
      >
        {list(true)}
      </Block>
      <Block title={t('timeSystem.eras.forward')}>{list(false)}</Block>
      <div className="border-border border-t">
        <SettingRow
          title={t('timeSystem.eras.continueYears')}
          description={t('timeSystem.eras.continueYearsDescription')}
        >
          <Switch
            aria-label={t('timeSystem.eras.continueYears')}
            checked={calendar.settings?.eras_continue_years === 1}
            onCheckedChange={erasContinueYears => writeSettings.mutate({ erasContinueYears })}
          />
        </SettingRow>
      </div>
    </SectionFrame>
  )
}
