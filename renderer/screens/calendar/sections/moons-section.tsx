/*
 * Lists a calendar's moons and lets the user add, recolour, rename, tune and delete them. The
 * moons come from one read, and each control writes only the field it edits, together with the
 * moon's id. A new moon is created with preset values, and the new-row helper then tells its name
 * field that the row is new.
 */
import Moon02Icon from '@hugeicons/core-free-icons/Moon02Icon'
import {
  useCreateMoon,
  useDeleteMoon,
  useUpdateMoon,
} from '@pages/foundation/data/calendar/calendar-mutations'
import { useMoons } from '@pages/foundation/data/calendar/calendar-queries'
import { Captioned } from '@pages/foundation/kit/captioned'
import { LiveNumberField } from '@pages/foundation/kit/fields/live-number-field'
import { useTranslation } from '@pages/foundation/texts/translate'
import { AnimatedList } from '../list/animated-list'
import { ColorButton, nextColor } from '../list/color-button'
import { CommitOnBlurField } from '../list/commit-on-blur-field'
import { RowActionsMenu } from '../list/row-actions-menu'
import { useNewRow } from '../list/use-new-row'
import { AddButton, EmptyNote, SectionFrame, type SectionProps } from './section-frame'

export function MoonsSection({ projectId }: SectionProps) {
  const { t } = useTranslation()
  const read = useMoons(projectId)
  const create = useCreateMoon(projectId)
  const update = useUpdateMoon(projectId)
  const remove = useDeleteMoon(projectId)
  const newRow = useNewRow()
  // No data yet counts as no moons; the frame receives the read itself and can tell loading from
  // empty.
  const moons = read.data ?? []
  // The colour is chosen from the number of existing moons, so the first moon gets nextColor(0)
  // and the fourth nextColor(3). The preset cycle is a fraction of days, which the number field
  // must be able to hold.
  const add = () =>
    newRow.add(create.mutateAsync, {
      name: 'New Moon',
      cycleLengthDays: 29.5,
      color: nextColor(moons.length),
    })
  // The id is split off from the other fields because every mutation needs it. Both number fields
  // use step "any", as a whole-number step would make the browser treat 29.5 as invalid. They
  // treat an emptied field differently: the cycle length is written as 0, while the phase offset
  // is left as stored, since null short-circuits before the mutation. An offset of 0 is still
  // written, because the check is against null and not for a falsy value.
  return (
    <SectionFrame
      title={t('timeSystem.editor.sections.moons')}
      description={t('timeSystem.moons.description')}
      loadingText={t('timeSystem.moons.loading')}
      reads={[read]}
      actions={<AddButton onClick={add}>{t('timeSystem.moons.addMoon')}</AddButton>}
    >
      {moons.length === 0 ? (
        <EmptyNote title={t('timeSystem.moons.empty')}>
          {t('timeSystem.moons.emptyDescription')}
        </EmptyNote>
      ) : (
        <AnimatedList className="gap-6">
          {moons.map(({ id, ...moon }) => (
            // A moon that is not stored yet has a negative id, and can't be changed.
            <div
              key={id}
              inert={id < 0}
              className="grid grid-cols-[auto_minmax(0,1fr)_auto] items-center gap-2"
            >
              <ColorButton
                icon={Moon02Icon}
                color={moon.color}
                onChange={color => update.mutate({ id, color })}
              />
              <CommitOnBlurField
                label={t('timeSystem.moons.name')}
                isNew={newRow.isNew(id)}
                pauseMs={0}
                value={moon.name}
                onCommit={name => update.mutateAsync({ id, name })}
              />
              <div className="col-start-2 row-start-2 grid grid-cols-2 gap-2">
                <Captioned caption={t('timeSystem.moons.cycleLength')}>
                  <LiveNumberField
                    label={t('timeSystem.moons.cycleLength')}
                    tooltip={t('tooltips.moons.cycleLength')}
                    step="any"
                    className="w-full"
                    value={moon.cycle_length_days}
                    onChange={days => update.mutate({ id, cycleLengthDays: days ?? 0 })}
                  />
                </Captioned>
                <Captioned caption={t('timeSystem.moons.phaseOffset')}>
                  <LiveNumberField
                    label={t('timeSystem.moons.phaseOffset')}
                    tooltip={t('tooltips.moons.phaseOffset')}
                    step="any"
                    className="w-full"
                    value={moon.phase_offset}
                    onChange={phaseOffset =>
                      phaseOffset !== null && update.mutate({ id, phaseOffset })
                    }
                  />
                </Captioned>
              </div>
              <RowActionsMenu name={moon.name} onDelete={() => remove.mutate(id)} />
            </div>
          ))}
        </AnimatedList>
      )}
    </SectionFrame>
  )
}
