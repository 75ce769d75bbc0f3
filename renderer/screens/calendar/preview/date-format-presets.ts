/*
 * Defines the ready-made date formats, finds the one that stored settings correspond to, and
 * writes sample dates and a description for a format. The presets share one set of numeric
 * defaults and are flattened into a single list, which the matching searches. previewOf and
 * sampleRows both lead to formatDateWithPreset, which turns day, month and year into text, puts
 * them in order and then adds era and weekday. For a sample without a month, previewOf writes a
 * letter pattern instead.
 */
import { translate } from '@pages/foundation/texts/translate'
import type { Era, Month, TimeSystemSettings } from '@shared/calendar/calendar'
import {
  formatDayNumber,
  formatYearNumber,
  isoDate,
  monthLabel,
  orderDateParts,
  padNumber,
  placeEra,
} from '@shared/calendar/date-labels'
import type { EraYearSettings } from '@shared/calendar/era-years'
import { countedEra } from '@shared/calendar/eras'

const TEXTS = 'timeSystem.dateFormatDropdown'

/** Named as the settings request names them. */
export type DateFormat = {
  readonly dateFormat: string
  readonly dateSeparator: string
  readonly monthDisplay: 'number' | 'abbreviation' | 'name'
  readonly dayDisplay: 'number' | 'ordinal'
  readonly yearDisplay: 'full' | 'short'
  readonly eraDisplay: 'none' | 'prefix' | 'suffix'
  readonly showWeekday: boolean
  readonly useLeadingZeros: boolean
}

export type DateFormatPreset = { readonly id: string; readonly format: DateFormat }

export type SampleDate = {
  readonly year: number
  readonly month?: Month
  readonly day: number
  readonly era?: Era
  /** How the calendar numbers the years of its eras. */
  readonly years?: EraYearSettings
}

/**
 * Every preset starts from these values, and sampleRows reuses them as its short style. Order,
 * separator and era are not among them, so spreading this over a format keeps those three.
 */
const NUMERIC = {
  monthDisplay: 'number',
  dayDisplay: 'number',
  yearDisplay: 'full',
  showWeekday: false,
  useLeadingZeros: true,
} as const

const preset = (
  id: string,
  dateFormat: string,
  dateSeparator: string,
  eraDisplay: DateFormat['eraDisplay'] = 'none',
): DateFormatPreset => ({
  id,
  format: { ...NUMERIC, dateFormat, dateSeparator, eraDisplay },
})

export const DATE_FORMAT_PRESET_CATEGORIES = [
  {
    label: 'common',
    presets: [
      preset('common-dmy-slash', 'DMY', '/'),
      preset('common-mdy-slash', 'MDY', '/'),
      preset('common-ymd-slash', 'YMD', '/'),
    ],
  },
  {
    label: 'alternate',
    presets: [
      preset('alt-dmy-dot', 'DMY', '.'),
      preset('alt-dmy-dash', 'DMY', '-'),
      preset('alt-ymd-dash', 'YMD', '-'),
    ],
  },
  {
    label: 'era',
    presets: [
      preset('era-dmy-slash-suffix', 'DMY', '/', 'suffix'),
      preset('era-ymd-slash-prefix', 'YMD', '/', 'prefix'),
      preset('era-dmy-dot-suffix', 'DMY', '.', 'suffix'),
      preset('era-ymd-dot-prefix', 'YMD', '.', 'prefix'),
    ],
  },
  {
    label: 'fantasy',
    presets: [
      preset('fantasy-dmy-colon', 'DMY', ':'),
      preset('fantasy-ymd-pipe', 'YMD', '|'),
      preset('fantasy-dmy-tilde-era', 'DMY', '~', 'suffix'),
      preset('fantasy-mdy-colon-era-prefix', 'MDY', ':', 'prefix'),
    ],
  },
] as const

/**
 * Keeps the order of the categories, which decides the first and the last preset of the list.
 */
export const DATE_FORMAT_PRESETS = DATE_FORMAT_PRESET_CATEGORIES.flatMap(
  category => category.presets,
)

/**
 * Order, separator, era and weekday identify a preset. Undefined for a custom format. Without stored
 * settings, dates are written as `formatWorldDate` does it then.
 */
export function matchDateFormatPreset(
  settings: TimeSystemSettings | null,
): DateFormatPreset | undefined {
  // Missing settings count as DMY, "/", an era suffix and no weekday, so null finds
  // era-dmy-slash-suffix and not common-dmy-slash, whose era is "none". A stored show_weekday of 1
  // matches nothing, because the presets all have showWeekday false. Month, day and year styles
  // and leading zeros are not compared, so settings that differ from a preset only there still
  // match it.
  return DATE_FORMAT_PRESETS.find(
    ({ format }) =>
      format.dateFormat === (settings?.date_format ?? 'DMY') &&
      format.dateSeparator === (settings?.date_separator ?? '/') &&
      format.eraDisplay === (settings?.era_display ?? 'suffix') &&
      format.showWeekday === (settings?.show_weekday === 1),
  )
}

/** For previews only: unlike `formatWorldDate` it needs no stored settings and names no real weekday. */
export function formatDateWithPreset(
  format: DateFormat,
  { year, month, day, years = null, ...sample }: SampleDate,
): string {
  const era = countedEra(sample.era, { era_display: format.eraDisplay })
  const { dateFormat, monthDisplay, useLeadingZeros } = format
  // An empty separator becomes a space, so the parts don't run together, and it then counts as a
  // space for the comma rule below too.
  const separator = format.dateSeparator || ' '
  const D = formatDayNumber(day, format.dayDisplay, useLeadingZeros)
  const Y = formatYearNumber(year, format.yearDisplay, era, years)
  // Without a month this is an empty text. Month 3 gives "03" with leading zeros and "3" without.
  const monthNumber = month ? padNumber(month.number, useLeadingZeros ? 2 : 1) : ''
  const M = monthDisplay === 'number' ? monthNumber : monthLabel(month, monthDisplay)
  // Only a month-first date with spaces and the month in words takes a comma, as in "Mar 15, 452".
  // D comes last in the test so that an empty day text leaves no stray comma.
  const takesComma = dateFormat === 'MDY' && separator === ' ' && monthDisplay !== 'number' && D
  const date = takesComma
    ? `${M} ${D}, ${Y}`
    : orderDateParts(dateFormat, { D, M, Y }).join(separator)
  // The translated word for weekday stands in for a real one, since no weekday is worked out here.
  const weekday = format.showWeekday ? `${translate(`${TEXTS}.parts.weekday`)}, ` : ''
  // The era is placed before the weekday is put in front, so a prefix era follows the weekday:
  // "Weekday, NE March 15th, 452".
  return `${weekday}${placeEra(date, era, format.eraDisplay)}`.trim()
}

/** The sample in this format, or the pattern ("DD/MM/YYYY CE") for a calendar without months. */
export function previewOf(format: DateFormat, sample: SampleDate): string {
  if (sample.month) return formatDateWithPreset(format, sample)
  const pattern = orderDateParts(format.dateFormat, { D: 'DD', M: 'MM', Y: 'YYYY' }).join(
    format.dateSeparator,
  )
  // The pattern uses a fixed CE, whatever era the sample has.
  return { none: pattern, prefix: `CE ${pattern}`, suffix: `${pattern} CE` }[format.eraDisplay]
}

const SEPARATORS = new Map([
  ['/', 'slash'],
  ['-', 'dash'],
  ['.', 'dot'],
  [':', 'colon'],
  ['|', 'pipe'],
  ['~', 'tilde'],
] as const)

const separatorName = (separator: string) => {
  // The cast only satisfies the map's key type. A separator that is not listed gives undefined and
  // is shown in quotes instead of by name.
  const name = SEPARATORS.get(separator as '/')
  return name ? translate(`${TEXTS}.separators.${name}`) : `"${separator}"`
}

export function describeDateFormatPreset({ dateFormat, dateSeparator, eraDisplay }: DateFormat) {
  const parts = {
    D: translate(`${TEXTS}.parts.day`),
    M: translate(`${TEXTS}.parts.month`),
    Y: translate(`${TEXTS}.parts.year`),
  }
  return [
    orderDateParts(dateFormat, parts).join('-'),
    separatorName(dateSeparator),
    ...(eraDisplay === 'none' ? [] : [translate(`${TEXTS}.eras.${eraDisplay}`)]),
  ].join(' - ')
}

/** Its day, month and year can be told apart in every format. */
export const SAMPLE_DATE = { year: 1452, day: 15 }

/** A date in each style that the program shows it in. */
export function sampleRows(format: DateFormat, sample: SampleDate) {
  // The style is spread last, so it overrides the chosen format, and whatever it leaves out still
  // follows that format.
  const styled = (style: Partial<DateFormat>) =>
    formatDateWithPreset({ ...format, ...style }, sample)
  // The space is also what lets a month-first format take its comma in the medium and full rows.
  const inWords = { dateSeparator: ' ', yearDisplay: 'full' } as const
  // Leading zeros are not set here, so this row follows the chosen format in that, unlike the full
  // row.
  const medium = {
    ...inWords,
    monthDisplay: 'abbreviation',
    dayDisplay: 'number',
    showWeekday: false,
  } as const
  const full = {
    ...inWords,
    monthDisplay: 'name',
    dayDisplay: 'ordinal',
    useLeadingZeros: false,
    showWeekday: true,
  } as const
  // Each key also picks the label and description texts below, so a new row needs both texts. The
  // ISO row doesn't depend on the format at all.
  const rows = [
    ['selected', styled({})],
    ['short', styled(NUMERIC)],
    ['medium', styled(medium)],
    ['full', styled(full)],
    ['iso', isoDate(sample.year, sample.month?.number, sample.day)],
  ] as const
  return rows.map(([style, value]) => ({
    value,
    label: translate(`${TEXTS}.samples.${style}.label`),
    description: translate(`${TEXTS}.samples.${style}.description`),
  }))
}
