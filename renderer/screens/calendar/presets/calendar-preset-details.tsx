/*
 * Describes a calendar preset at two lengths: a line of text with its main figures, and an article
 * with its months, weekdays and extras. The article contains that same line, so a list that also
 * uses it shows the same figures.
 */
import { Badge } from '@pages/foundation/kit/badge'
import type { Translate } from '@pages/foundation/texts/text-keys'
import { useTranslation } from '@pages/foundation/texts/translate'
import { type CalendarPreset, presetDaysPerYear, presetSettings } from './calendar-preset'

/**
 * Further months are counted in one more badge: of 12, six are named and the badge says 6.
 */
const SHOWN_MONTHS = 6
/**
 * A longer week is cut to its first seven days in the list, while the summary counts them all.
 */
const SHOWN_WEEKDAYS = 7

/**
 * Takes t as an argument instead of calling the hook, so it can run inside a loop, as it does for
 * each button in the selector.
 */
export function presetSummary(preset: CalendarPreset, t: Translate): string {
  // Both texts get the same set of figures; a preset whose settings have no hoursPerDay counts as
  // 0.
  const figures = {
    months: preset.months.length,
    weekdays: preset.weekdays.length,
    daysPerYear: presetDaysPerYear(preset),
    hoursPerDay: presetSettings(preset).hoursPerDay ?? 0,
  }
  return `${t('timeSystem.presetSelector.summary', figures)}: ${t('timeSystem.presetSelector.figures', figures)}`
}

export function CalendarPresetDetails({ preset }: { readonly preset: CalendarPreset }) {
  const { t } = useTranslation()
  // Zero or less when all months fit, and then no badge is drawn: four months give -2.
  const moreMonths = preset.months.length - SHOWN_MONTHS
  // The first of each pair completes a text key, and as const keeps it literal for that.
  const counted = [
    ['moons', preset.moons],
    ['leapDays', preset.monthLeapDays],
    ['seasons', preset.seasons],
    ['eras', preset.eras],
  ] as const
  // A missing or empty list yields [], which flatMap drops. With two moons and nothing else, only
  // the text for moons remains; with no extras at all, the closing paragraph is left out.
  const counts = counted.flatMap(([kind, list]) =>
    list?.length ? t(`timeSystem.presetSelector.counts.${kind}`, { count: list.length }) : [],
  )
  return (
    <article className="grid gap-4">
      {/* announced, since the keyboard focus is on the list */}
      <header aria-live="polite" className="grid gap-1">
        <div className="flex items-center gap-2">
          <h3 className="font-medium font-serif text-lg">{preset.name}</h3>
          <Badge>{t(`timeSystem.presetSelector.categories.${preset.category}`)}</Badge>
        </div>
        <p className="text-base">{preset.description}</p>
        <p className="text-muted-foreground">
          {t('timeSystem.presetSelector.origin')}: {preset.origin}
        </p>
        <p className="text-muted-foreground">{presetSummary(preset, t)}</p>
      </header>
      <section>
        <h4 className="mb-1 font-semibold">{t('common.months')}</h4>
        <div className="flex flex-wrap gap-1">
          {preset.months.slice(0, SHOWN_MONTHS).map(month => (
            <Badge key={month.name}>
              {month.name} · {month.daysInMonth}
            </Badge>
          ))}
          {moreMonths > 0 && (
            <Badge>{t('timeSystem.presetSelector.moreMonths', { count: moreMonths })}</Badge>
          )}
        </div>
      </section>
      <section>
        <h4 className="mb-1 font-semibold">{t('common.weekdays')}</h4>
        <ul>
          {preset.weekdays.slice(0, SHOWN_WEEKDAYS).map(({ name, isRestDay }) => (
            <li key={name}>
              {name}
              {isRestDay ? (
                <span className="text-muted-foreground">
                  {' '}
                  ({t('timeSystem.presetSelector.restDay')})
                </span>
              ) : null}
            </li>
          ))}
        </ul>
      </section>
      {counts.length > 0 && <p className="text-muted-foreground text-xs">{counts.join(' • ')}</p>}
    </article>
  )
}
