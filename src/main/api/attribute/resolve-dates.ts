import { calendarFor } from '@main/api/timeline/project-calendar'
import type { DatabaseReader } from '@main/db/database'
import type { Calendar } from '@shared/calendar/calendar'
import { DURATION_UNITS, type RelativeDuration, shiftedPoint } from '@shared/calendar/shift-date'
import {
  NO_DATE,
  type RelativeDateExpression,
  type WorldDateRange,
} from '@shared/concepts/attribute-dates'
import {
  type ExpressionRow,
  readAttribute,
  type StoredAttribute,
  storedDateOf,
} from './attribute-rows'

export const DEPENDENCY_CYCLE = 'relative date dependency cycle'
export const SOURCE_NOT_ACTIVE = 'relative date source must be an active date attribute'

/** A date that can't be resolved is empty, and says why. Reads ignore the reason; writes refuse. */
export type Resolution = { readonly date: WorldDateRange; readonly problem?: string }

export type DateResolver = (stored: StoredAttribute) => Resolution

/**
 * Resolves dates for one request. Each attribute and each calendar is read at most once; `known` rows were read by the
 * caller. A date keeps its day while an owner on its chain is in the trash.
 */
export function createDateResolver(
  database: DatabaseReader,
  known: readonly StoredAttribute[] = [],
): DateResolver {
  const rows = new Map(known.map(stored => [stored.attribute.id, stored]))
  const resolved = new Map<number, Resolution>()
  const calendars = new Map<number, Calendar>()

  function step(stored: StoredAttribute, source: Resolution): Resolution {
    if (source.problem) return source
    const { projectId } = stored
    const calendar = calendars.get(projectId) ?? calendarFor(projectId, database)
    calendars.set(projectId, calendar)
    const expression = stored.expression!
    // What has lost its end since is over on the day it begins.
    const source_endpoint = source.date.end_year === null ? 'start' : expression.source_endpoint
    return shiftDate(calendar, source.date, { ...expression, source_endpoint })
  }

  /** A loop in place of recursion: a chain may be thousands of dates long. */
  function followToRoot(start: StoredAttribute, chain: Map<number, StoredAttribute>): Resolution {
    let stored: StoredAttribute | undefined = start
    while (stored?.attribute.attribute_type === 'date') {
      const { id } = stored.attribute
      const earlier = resolved.get(id)
      if (earlier) return earlier
      if (!stored.expression) return { date: storedDateOf(stored) }
      if (chain.has(id)) return failure(DEPENDENCY_CYCLE)
      chain.set(id, stored)
      const sourceId: number = stored.expression.source_attribute_id
      stored = rows.get(sourceId) ?? readAttribute(database, sourceId)
    }
    return failure(SOURCE_NOT_ACTIVE)
  }

  return start => {
    const chain = new Map<number, StoredAttribute>()
    let resolution = followToRoot(start, chain)
    for (const [id, stored] of [...chain].reverse()) {
      resolution = step(stored, resolution)
      resolved.set(id, resolution)
    }
    return resolution
  }
}

export type Expression = Omit<ExpressionRow, 'attribute_id'>

/** The point that lies the expression's duration before or after one end of a date. */
export function shiftDate(
  calendar: Calendar,
  source: WorldDateRange,
  expression: Expression,
): Resolution {
  const end = expression.source_endpoint
  const year = source[`${end}_year`]
  if (year === null) return failure('relative date source endpoint is not set')
  const from = { year, month: source[`${end}_month`], day: source[`${end}_day`] }
  const shift = { direction: expression.direction, duration: durationOf(expression) }
  const point = shiftedPoint(from, shift, calendar)
  if (!point) return failure('relative date is out of range')
  const start = { start_year: point.year, start_month: point.month, start_day: point.day }
  return { date: { ...NO_DATE, ...start, start_era_id: source[`${end}_era_id`] } }
}

/** An expression as requests and attribute records carry it. */
export function relativeFields(expression: Expression | null): RelativeDateExpression {
  return {
    relative_source_attribute_id: expression?.source_attribute_id ?? null,
    relative_source_endpoint: expression?.source_endpoint ?? null,
    relative_direction: expression?.direction ?? null,
    relative_duration: expression && durationOf(expression),
  }
}

function durationOf(expression: Expression): RelativeDuration {
  const units = DURATION_UNITS.flatMap(unit => (expression[unit] ? [[unit, expression[unit]]] : []))
  return Object.fromEntries(units)
}

const failure = (problem: string): Resolution => ({ date: NO_DATE, problem })
