/*
 * Checks attribute input before it is stored, and throws an `Error` whose message names the
 * problem. The checks come in three layers: the shape of the value and its fields, which needs no
 * database; the months and days against the project's calendar; and relative expressions, which
 * depend on other stored attributes. Only the last gives something back, the expression in the
 * form of its row. The layers don't call one another, so a caller has to run each one its input
 * needs.
 */
import { calendarFor } from '@main/api/timeline/project-calendar'
import type { DatabaseReader } from '@main/db/database'
import { MAX_WORLD_YEAR } from '@shared/calendar/calendar'
import { findInvalidDatePart } from '@shared/calendar/date-check'
import { DURATION_UNITS } from '@shared/calendar/shift-date'
import {
  DATE_FIELDS,
  RELATIVE_FIELDS,
  type RelativeDateExpression,
  type WorldDateRange,
} from '@shared/concepts/attribute-dates'
import { type AttributeType, isFiniteDecimal } from '@shared/concepts/attribute-types'
import { readAttribute } from './attribute-rows'
import {
  createDateResolver,
  DEPENDENCY_CYCLE,
  type Expression,
  SOURCE_NOT_ACTIVE,
  shiftDate,
} from './resolve-dates'

export const GROUP_TYPE_MISMATCH = 'attribute group type does not match'

/**
 * Any field may be absent or null, and `isSet` treats both as not given.
 */
export type AttributeData = Partial<WorldDateRange & RelativeDateExpression> & {
  readonly attribute_type?: AttributeType
  readonly color?: string | null
}

const ENDPOINTS = ['start', 'end'] as const

export function validateAttributeValue(
  type: AttributeType,
  value: string,
  data: AttributeData,
): void {
  // A date returns early, so its text `value` isn't examined and relative fields beside it are let
  // through.
  if (type === 'date') {
    for (const endpoint of ENDPOINTS) validateDateEndpoint(data, endpoint)
    return
  }
  // An empty string passes, so a number attribute can exist before it has a value.
  if (type === 'number' && value !== '' && !isFiniteDecimal(value)) {
    throw new Error('attribute number must be a finite decimal')
  }
  // Zero counts as set here: a text attribute with `start_year` 0 is refused further down, while
  // one with null is not.
  if (RELATIVE_FIELDS.some(field => isSet(data[field]))) {
    throw new Error('relative fields require a date attribute')
  }
  if (DATE_FIELDS.some(field => isSet(data[field]))) {
    throw new Error('calendar fields require a date attribute')
  }
}

/** Years may be zero or negative, and an end may lie before its start. */
function validateDateEndpoint(date: Partial<WorldDateRange>, endpoint: 'start' | 'end'): void {
  const has = (field: 'year' | 'month' | 'day' | 'era_id') => isSet(date[`${endpoint}_${field}`])
  // Month, day and era have no upper limit here, because the length of a year or month depends on
  // the calendar. `validateAttributeCalendar` covers that part.
  for (const field of ['year', 'month', 'day', 'era_id'] as const) {
    const number = date[`${endpoint}_${field}`]
    if (!isSet(number)) continue
    const isInRange = field === 'year' ? Math.abs(number) <= MAX_WORLD_YEAR : number >= 1
    if (!Number.isSafeInteger(number) || !isInRange) throw new Error(`invalid ${endpoint} ${field}`)
  }
  // Year 0 satisfies this, as `has` tests for null and not for truth. A month of 3 alone fails.
  if (!has('year') && (has('month') || has('day') || has('era_id'))) {
    throw new Error(`a ${endpoint} year is required`)
  }
  if (has('day') && !has('month')) throw new Error(`a ${endpoint} month is required`)
}

/** Fails unless the months and days exist in the project's calendar. */
export function validateAttributeCalendar(
  database: DatabaseReader,
  projectId: number,
  date: Partial<WorldDateRange>,
): void {
  const calendar = calendarFor(projectId, database)
  for (const endpoint of ENDPOINTS) {
    // An endpoint without fields is checked too, as year 0 with neither month nor day.
    const point = {
      year: date[`${endpoint}_year`] ?? 0,
      month: date[`${endpoint}_month`] ?? null,
      day: date[`${endpoint}_day`] ?? null,
    }
    const part = findInvalidDatePart(point, calendar)
    if (part) throw new Error(`invalid ${endpoint} ${part}`)
  }
}

/** Checks an expression for an attribute (null: a new one), and returns it as it is stored. */
export function validateRelativeDate(
  database: DatabaseReader,
  projectId: number,
  attributeId: number | null,
  data: AttributeData,
): Expression {
  const expression = toExpression(data)
  const sourceId = expression.source_attribute_id
  // This must precede the resolving below, which would otherwise be asked to follow a chain that
  // the new expression closes.
  assertNoCycle(database, attributeId, sourceId)
  const source = readAttribute(database, sourceId)
  // A source that can't be read gives undefined and so fails with the same message as one of
  // another type.
  if (source?.attribute.attribute_type !== 'date') throw new Error(SOURCE_NOT_ACTIVE)
  if (source.projectId !== projectId) {
    throw new Error('relative date source must be in the same project')
  }
  const from = createDateResolver(database)(source)
  const calendar = calendarFor(projectId, database)
  // The shift is tried only if the source itself resolved; its own problem is reported first.
  const problem = from.problem ?? shiftDate(calendar, from.date, expression).problem
  if (problem) throw new Error(problem)
  return expression
}

/**
 * Needs at least one unit, and each given unit must be a whole number from 1. `{ months: 2 }` is
 * stored as months 2 with the other units null; `{ months: 2, days: 0 }` is refused.
 */
function toExpression(data: AttributeData): Expression {
  const duration = data.relative_duration ?? {}
  const amounts = DURATION_UNITS.map(unit => duration[unit]).filter(isSet)
  const isDuration = amounts.length > 0 && amounts.every(n => Number.isSafeInteger(n) && n >= 1)
  const { relative_source_attribute_id, relative_source_endpoint, relative_direction } = data
  if (
    !isDuration ||
    !relative_source_attribute_id ||
    !relative_source_endpoint ||
    !relative_direction
  ) {
    throw new Error('invalid relative date expression')
  }
  return {
    source_attribute_id: relative_source_attribute_id,
    source_endpoint: relative_source_endpoint,
    direction: relative_direction,
    years: duration.years ?? null,
    months: duration.months ?? null,
    weeks: duration.weeks ?? null,
    days: duration.days ?? null,
  }
}

/**
 * Follows the stored sources from the proposed one. If 5 is to depend on 8 and 8 already depends
 * on 5, `met` starts as {5}, gains 8, and then meets 5 again. A new attribute starts with null,
 * which equals no id, so only a loop already stored can stop it.
 */
function assertNoCycle(database: DatabaseReader, attributeId: number | null, sourceId: number) {
  const met = new Set([attributeId])
  let id: number | undefined = sourceId
  while (id !== undefined) {
    if (met.has(id)) throw new Error(DEPENDENCY_CYCLE)
    met.add(id)
    // Becomes undefined at an attribute that has no expression or can't be read, which ends the
    // walk.
    id = readAttribute(database, id)?.expression?.source_attribute_id
  }
}

const isSet = <Value>(value: Value | null | undefined): value is Value =>
  value !== null && value !== undefined
