import type { RelativeDuration } from '../calendar/shift-date'

export const DATE_FIELDS = [
  'start_year',
  'start_month',
  'start_day',
  'start_era_id',
  'end_year',
  'end_month',
  'end_day',
  'end_era_id',
] as const

/** A stored date. Months are numbers of the calendar; a date may end at its year or its month. */
export type WorldDateRange = { readonly [Field in (typeof DATE_FIELDS)[number]]: number | null }

export const RELATIVE_FIELDS = [
  'relative_source_attribute_id',
  'relative_source_endpoint',
  'relative_direction',
  'relative_duration',
] as const

/** A date that counts from another date attribute. All fields are null for an absolute date. */
export type RelativeDateExpression = {
  readonly relative_source_attribute_id: number | null
  readonly relative_source_endpoint: 'start' | 'end' | null
  readonly relative_direction: 'before' | 'after' | null
  readonly relative_duration: RelativeDuration | null
}

/** The eight date fields of a row, missing ones as null. */
export function dateFields(row: Partial<WorldDateRange>): WorldDateRange {
  return Object.fromEntries(DATE_FIELDS.map(field => [field, row[field] ?? null])) as WorldDateRange
}

export const NO_DATE = dateFields({})

/** Years are counted from the world's own first one: the era only says how a date is written. */
export const TIME_FIELDS = [
  'start_year',
  'start_month',
  'start_day',
  'end_year',
  'end_month',
  'end_day',
] as const satisfies readonly (typeof DATE_FIELDS)[number][]

/** Precision counts: a month is not the same date as its first day. */
export const sameDate = (a: WorldDateRange, b: WorldDateRange) =>
  TIME_FIELDS.every(field => a[field] === b[field])

/** Whether a patch names one of the fields, also as null. */
export const namesAnyOf = <Field extends string>(
  patch: { readonly [Name in Field]?: unknown },
  fields: readonly Field[],
) => fields.some(field => patch[field] !== undefined)
