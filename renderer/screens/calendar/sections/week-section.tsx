/*
 * Edits the weekdays of a project as a sortable list of names and abbreviations, with the epoch
 * weekday and the monthly reset below it. The list is written through the weekday mutations, but
 * the two choices below belong to the time system settings, so the frame waits for both reads.
 * Without weekdays there is nothing to sort or to choose from, and a note replaces the list and
 * the settings alike.
 */
import {
  useCreateWeekday,
  useDeleteWeekday,
  useReorderWeekdays,
  useUpdateWeekday,
  useWriteTimeSystemSettings,
} from '@pages/foundation/data/calendar/calendar-mutations'
import {
  useTimeSystemSettings,
  useWeekdays,
} from '@pages/foundation/data/calendar/calendar-queries'
import { Switch } from '@pages/foundation/kit/fields/switch'
import { useTranslation } from '@pages/foundation/texts/translate'
import { SettingRow } from '@pages/workspace/settings/setting-row'
import { ChoiceSelect } from '../list/choice-select'
import { CommitOnBlurField } from '../list/commit-on-blur-field'
import { RowActionsMenu } from '../list/row-actions-menu'
import { SortableList } from '../list/sortable-list'
import { useNewRow } from '../list/use-new-row'
import { AddButton, EmptyNote, RowNumber, SectionFrame, type SectionProps } from './section-frame'

/**
 * In milliseconds. Both text fields of a row get the same pause, so name and abbreviation behave
 * alike.
 */
const TYPING_PAUSE_MS = 300

export function WeekSection({ projectId }: SectionProps) {
  const { t } = useTranslation()
  const read = useWeekdays(projectId)
  // The data may be missing or null. Then no epoch weekday is chosen and the switch for the
  // monthly reset is off.
  const settings = useTimeSystemSettings(projectId)
  const create = useCreateWeekday(projectId)
  const update = useUpdateWeekday(projectId)
  const remove = useDeleteWeekday(projectId)
  const reorder = useReorderWeekdays(projectId)
  // Each of the two settings is sent alone, so changing one doesn't send the other along with a
  // value that may be out of date.
  const writeSettings = useWriteTimeSystemSettings(projectId)
  // Only the name field asks whether its row is new; the abbreviation next to it doesn't, so the
  // two never compete for being the new field.
  const newRow = useNewRow()
  const weekdays = read.data ?? []
  // Serves as the number of the next weekday and as part of its first name: with seven weekdays
  // the new one is sent as "Day 8" with the number 8.
  const number = weekdays.length + 1
  // Two kinds of number meet here. The one in front of a row is its place in the list, while the
  // epoch weekday is saved as the number stored with the weekday, not as its id or its place. The
  // id is taken out of each weekday first, because every write and the deletion need it.
  return (
    <SectionFrame
      title={t('common.weekdays')}
      description={t('timeSystem.weekdays.description')}
      loadingText={t('timeSystem.weekdays.loading')}
      reads={[read, settings]}
      actions={
        <AddButton
          onClick={() => newRow.add(create.mutateAsync, { name: `Day ${number}`, number })}
        >
          {t('timeSystem.weekdays.addWeekday')}
        </AddButton>
      }
    >
      {weekdays.length === 0 ? (
        <EmptyNote title={t('common.empty')} />
      ) : (
        <>
          <SortableList
            items={weekdays}
            onReorder={reorder.mutate}
            renderItem={({ id, ...weekday }, index) => (
              <div className="flex items-center gap-2">
                <RowNumber index={index} />
                <CommitOnBlurField
                  label={t('timeSystem.weekdays.weekdayNamePlaceholder')}
                  className="flex-1"
                  pauseMs={TYPING_PAUSE_MS}
                  isNew={newRow.isNew(id)}
                  value={weekday.name}
                  onCommit={name => update.mutateAsync({ id, name })}
                />
                <CommitOnBlurField
                  label={t('common.abbreviation')}
                  className="w-28"
                  maxLength={10}
                  pauseMs={TYPING_PAUSE_MS}
                  value={weekday.abbreviation}
                  onCommit={abbreviation => update.mutateAsync({ id, abbreviation })}
                />
                <RowActionsMenu name={weekday.name} onDelete={() => remove.mutate(id)} />
              </div>
            )}
          />
          <div className="divide-y divide-border border-border border-t">
            <SettingRow
              title={t('timeSystem.weekdays.epochWeekday')}
              description={t('timeSystem.weekdays.epochWeekdayDescription')}
            >
              <ChoiceSelect
                label={t('timeSystem.weekdays.epochWeekday')}
                placeholder={t('timeSystem.weekdays.selectWeekday')}
                className="w-40"
                options={weekdays.map(weekday => ({ value: weekday.number, label: weekday.name }))}
                value={settings.data?.epoch_weekday}
                onChange={epochWeekday => writeSettings.mutate({ epochWeekday })}
              />
            </SettingRow>
            <SettingRow
              title={t('common.shared.resetEachMonth')}
              description={t('timeSystem.weekdays.resetEachMonthDescription')}
            >
              <Switch
                aria-label={t('common.shared.resetEachMonth')}
                data-testid="weekdays-reset-each-month"
                checked={settings.data?.weekdays_reset_each_month === 1}
                onCheckedChange={weekdaysResetEachMonth =>
                  writeSettings.mutate({ weekdaysResetEachMonth })
                }
              />
            </SettingRow>
          </div>
        </>
      )}
    </SectionFrame>
  )
}
