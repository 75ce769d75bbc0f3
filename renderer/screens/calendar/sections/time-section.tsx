/*
 * Edits the clock of a project: how many hours, minutes and seconds its units hold, and how a time
 * is written out. A project may have no settings yet, so the controls fall back to 24, 60 and 60,
 * the 24-hour format, a colon and hidden seconds. Each change is written at once and holds a
 * single field. The sample time is made from the settings as read, not from what is being typed.
 */
import { useWriteTimeSystemSettings } from '@pages/foundation/data/calendar/calendar-mutations'
import { useTimeSystemSettings } from '@pages/foundation/data/calendar/calendar-queries'
import { Captioned } from '@pages/foundation/kit/captioned'
import { Checkbox } from '@pages/foundation/kit/fields/checkbox'
import { LiveNumberField } from '@pages/foundation/kit/fields/live-number-field'
import { useTranslation } from '@pages/foundation/texts/translate'
import { clamp } from '@shared/utils/clamp'
import { ChoiceSelect } from '../list/choice-select'
import { formatSampleTime } from './sample-time'
import { Block, SectionFrame, type SectionProps } from './section-frame'

/**
 * For each unit, field is the key of the write and column the key of the stored row, so both must
 * mean the same unit. The usual value is shown when nothing is stored and also replaces an entry
 * of zero. The const assertion keeps the literal types, by which the lookups in the settings and
 * the texts are checked.
 */
const UNITS = [
  { field: 'hoursPerDay', column: 'hours_per_day', text: 'common.shared.hoursPerDay', usual: 24 },
  {
    field: 'minutesPerHour',
    column: 'minutes_per_hour',
    text: 'common.shared.minutesPerHour',
    usual: 60,
  },
  {
    field: 'secondsPerMinute',
    column: 'seconds_per_minute',
    text: 'timeSystem.time.secondsPerMinute',
    usual: 60,
  },
] as const

export function TimeSection({ projectId }: SectionProps) {
  const { t } = useTranslation()
  const read = useTimeSystemSettings(projectId)
  // The same call serves a project with and without stored settings, so no handler below has to
  // tell the two cases apart.
  const write = useWriteTimeSystemSettings(projectId).mutate
  // Null for a project without settings and undefined until the read has answered; both lead to
  // the fallbacks below. The flag for seconds is stored as a number, hence the comparison with 1.
  const settings = read.data
  // A typed unit is cut to a whole number, kept between 0 and the largest safe integer, and
  // replaced by the usual value if 0 is left. For the hours, 12.7 writes 12, while an empty field,
  // 0 or 0.5 writes 24, so no unit is ever written as zero.
  return (
    <SectionFrame
      title={t('common.shared.time')}
      description={t('timeSystem.time.description')}
      loadingText={t('timeSystem.time.loading')}
      reads={[read]}
    >
      <Block title={t('timeSystem.time.units')}>
        <div className="grid grid-cols-3 gap-3">
          {UNITS.map(({ field, column, text, usual }) => (
            <Captioned key={field} caption={t(text)}>
              <LiveNumberField
                label={t(text)}
                min={1}
                className="w-full"
                value={settings?.[column] ?? usual}
                onChange={typed =>
                  write({
                    [field]: clamp(Math.trunc(typed ?? 0), 0, Number.MAX_SAFE_INTEGER) || usual,
                  })
                }
              />
            </Captioned>
          ))}
        </div>
      </Block>
      <Block title={t('timeSystem.time.formattingTitle')}>
        <div className="grid grid-cols-3 gap-3">
          <Captioned caption={t('timeSystem.time.formatLabel')}>
            <ChoiceSelect
              label={t('timeSystem.time.formatLabel')}
              options={[
                { value: '24h', label: t('timeSystem.time.format24h') },
                { value: '12h', label: t('timeSystem.time.format12h') },
              ]}
              value={settings?.time_format ?? '24h'}
              onChange={timeFormat => write({ timeFormat })}
            />
          </Captioned>
          <Captioned caption={t('timeSystem.time.separatorLabel')}>
            <ChoiceSelect
              label={t('timeSystem.time.separatorLabel')}
              options={[
                { value: ':', label: t('timeSystem.time.separatorColon') },
                { value: '.', label: t('timeSystem.time.separatorDot') },
                { value: ' ', label: t('timeSystem.time.separatorSpace') },
              ]}
              value={settings?.time_separator ?? ':'}
              onChange={timeSeparator => write({ timeSeparator })}
            />
          </Captioned>
          <Captioned caption={t('timeSystem.time.example')}>
            <output className="flex h-8 items-center tabular-nums">
              {formatSampleTime(settings)}
            </output>
          </Captioned>
        </div>
        {/* biome-ignore lint/a11y/noLabelWithoutControl: the checkbox renders an input */}
        <label className="flex w-fit items-center gap-2">
          <Checkbox
            checked={settings?.show_seconds === 1}
            onCheckedChange={showSeconds => write({ showSeconds })}
          />
          {t('timeSystem.time.showSecondsInDisplay')}
        </label>
      </Block>
    </SectionFrame>
  )
}
