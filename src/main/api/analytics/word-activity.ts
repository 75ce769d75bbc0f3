/*
 * Sums up recorded word count events, either for one day with its breakdowns or for a span between
 * two moments. Both ways read through the same query, which admits only events that count as
 * writing, and add up with the same function, so their totals agree in meaning.
 */
import { isWriting } from '@main/api/stats/counted-words'
import type { WordCountEvent } from '@main/api/stats/word-count-activity'
import { getDb } from '@main/db/database'
import { entityPath } from '@shared/content/entity-path'
import { wordCountEventsTable as events } from '@shared/db/schemas/writing-stats'
import { shiftDateKey, toLocalDateKey } from '@shared/stats/date-key'
import { groupPairs } from '@shared/utils/group-pairs'
import { and, eq, gte, lte, type SQL } from 'drizzle-orm'

type Moment = Date | string | number
export type ActivityTotals = ReturnType<typeof totalsOf>

/** Time zones differ by up to 26 hours, and an event's day is that of the computer that recorded it. */
const TIME_ZONE_SLACK_DAYS = 2

/** What was written on one day, in all and by document. */
export function getDailyWordActivity(projectId: number, date = toLocalDateKey(new Date())) {
  const all = readEvents(projectId, eq(events.date_key, date))
  const byKind = groupPairs(all.map(event => [event.entity_type, event] as const))
  // Concepts and segments are numbered separately, so the id alone would mix up two documents.
  const byItem = groupPairs(
    all.map(event => [`${event.entity_type} ${event.entity_id}`, event] as const),
  )
  return {
    date,
    totals: totalsOf(all),
    sourceBreakdown: [...byKind]
      .map(([entityType, ofKind]) => ({ entityType, ...totalsOf(ofKind) }))
      .sort(mostActiveFirst),
    changedItems: [...byItem.values()].map(toChangedItem).sort(mostActiveFirst),
  }
}

/** What was typed between two moments, compared in whole seconds. */
export function getWordCountActivitySince(projectId: number, since: Moment, until?: Moment | null) {
  const start = new Date(since)
  const end = until === undefined || until === null ? null : new Date(until)
  // An unreadable moment gives totals of 0 instead of an error. An open end passes, since
  // `Number.isNaN(undefined)` is false.
  if (Number.isNaN(start.getTime()) || Number.isNaN(end?.getTime())) return totalsOf([])
  // The day only narrows the search: for a start on 10 March, events dated 8 March or later are
  // looked at, and `created_at` decides.
  const inSpan = and(
    // Only the day has an index.
    gte(events.date_key, shiftDateKey(toLocalDateKey(start), -TIME_ZONE_SLACK_DAYS)),
    gte(events.created_at, start),
    end ? lte(events.created_at, end) : undefined,
  )
  return totalsOf(readEvents(projectId, inSpan))
}

function readEvents(projectId: number, condition: SQL | undefined) {
  return getDb()
    .select()
    .from(events)
    .where(and(eq(events.project_id, projectId), condition, isWriting(events)))
    .orderBy(events.id)
    .all()
}

/**
 * 120 words added and 80 removed give a score of 200, so heavy rewriting ranks high even if the
 * net is small. An empty list gives zeros.
 */
function totalsOf(list: readonly WordCountEvent[]) {
  const sum = (field: 'net_words' | 'words_added' | 'words_removed') =>
    list.reduce((total, event) => total + event[field], 0)
  const [wordsAdded, wordsRemoved] = [sum('words_added'), sum('words_removed')]
  return {
    netWords: sum('net_words'),
    wordsAdded,
    wordsRemoved,
    activityScore: wordsAdded + wordsRemoved,
  }
}

const mostActiveFirst = (a: ActivityTotals, b: ActivityTotals) => b.activityScore - a.activityScore

/**
 * Needs at least one event, which grouping ensures. The sort is stable, so events of the same
 * second stay in the order of their ids and the last one is the newest. The title comes from the
 * newest event that has one, otherwise it is made up of type and id, such as `concept 7`.
 */
function toChangedItem(list: readonly WordCountEvent[]) {
  const inTime = list.toSorted((a, b) => a.created_at.getTime() - b.created_at.getTime())
  const { entity_type: entityType, entity_id: entityId, created_at } = inTime.at(-1)!
  return {
    entityType,
    entityId,
    title:
      inTime.findLast(event => event.title_snapshot)?.title_snapshot ?? `${entityType} ${entityId}`,
    ...totalsOf(list),
    eventCount: list.length,
    lastEditedAt: created_at.toISOString(),
    routeTarget: entityPath(entityType === 'concept' ? 'concept' : 'segment', entityId),
    isBackfilled: list.every(event => event.event_source === 'daily_backfill'),
  }
}
