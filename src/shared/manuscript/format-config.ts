import { deserialize } from '../content/rich-content'
import { isRecord } from '../utils/is-record'
import { numberWithin } from '../utils/number-within'
import { oneOf } from '../utils/one-of'

export const RUNNING_TEXT_ALIGNMENTS = ['left', 'center', 'right'] as const

/** Least and greatest value of each length. They apply when a layout is resolved, never when storing. */
export const GUARDRAILS = {
  pageWidthPx: [1, 10_000],
  pageHeightPx: [1, 10_000],
  marginTopPx: [0, 500],
  marginRightPx: [0, 500],
  marginBottomPx: [0, 500],
  marginLeftPx: [0, 500],
  headerBodyGapPx: [0, 250],
  footerBodyGapPx: [0, 250],
  contentWidthPx: [420, 980],
} as const

type LengthKey = keyof typeof GUARDRAILS
export const LENGTH_KEYS = Object.keys(GUARDRAILS) as readonly LengthKey[]

const CHOICES = {
  pageSize: ['A4'],
  /** “Start chapters on a new page”. */
  emptySpaceAfterSegments: [false, true],
  runningHeaderTextAlign: RUNNING_TEXT_ALIGNMENTS,
  runningFooterTextAlign: RUNNING_TEXT_ALIGNMENTS,
} as const

type ChoiceKey = keyof typeof CHOICES

export type CompleteFormatConfig = Readonly<Record<LengthKey, number>> & {
  readonly [Key in ChoiceKey]: (typeof CHOICES)[Key][number]
}

/** As stored: only the keys that were set. */
export type ManuscriptFormatConfig = Partial<CompleteFormatConfig>

export const DEFAULT_CONFIG: CompleteFormatConfig = {
  pageSize: 'A4',
  pageWidthPx: 794,
  pageHeightPx: 1123,
  marginTopPx: 95,
  marginRightPx: 76,
  marginBottomPx: 95,
  marginLeftPx: 76,
  headerBodyGapPx: 0,
  footerBodyGapPx: 0,
  contentWidthPx: 860,
  emptySpaceAfterSegments: false,
  runningHeaderTextAlign: 'right',
  runningFooterTextAlign: 'left',
}

/** Takes an object or its JSON text. Keeps the known keys whose values are usable, in a fixed order. */
export function normalizeFormatConfig(value: unknown): ManuscriptFormatConfig {
  const parsed = typeof value === 'string' ? deserialize(value) : value
  const raw = isRecord(parsed) ? parsed : {}
  const entries = Object.keys(DEFAULT_CONFIG).map(key => [key, readUsable(key, raw[key])])
  return Object.fromEntries(entries.filter(([, kept]) => kept !== undefined))
}

const readUsable = (key: string, value: unknown) =>
  key in CHOICES
    ? oneOf<unknown>(CHOICES[key as ChoiceKey], value)
    : (numberWithin(value, -Infinity, Infinity) ?? undefined)
