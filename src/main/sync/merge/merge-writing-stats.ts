/*
 * Brings word count events of the other computer into the live database when a merge finds them
 * absent there. Whole days are compared first by their sums, and the events of a day are read only
 * if those differ. The other computer's row ids are translated before anything is compared, since
 * the same project or chapter may have another number here. What is left after the known events
 * are taken off goes to the importer without its old id. Days that exist only here need no work.
 */
import { importWordCountEvents, type WordCountEvent } from '@main/api/stats/word-count-activity'
import type { SqliteConnection } from '@main/db/open-database'
import { findEntityId, type IdMaps } from './id-maps'
import type { MergeContext } from './merge-context'

/** As SQLite stores it: the time is in seconds. */
type StoredEvent = Omit<WordCountEvent, 'created_at'> & { readonly created_at: number }

type Day = { readonly project_id: number; readonly date_key: string }

/** Copies the other computer's writing that is missing here, which would else be gone on both. */
export function mergeWritingStats({ transaction, live, remote }: MergeContext): void {
  const missing = findDifferentDays(live, remote).flatMap(({ here, there }) =>
    withoutKnownEvents(
      readEvents(remote.connection, there).flatMap(event => toLocalEvent(event, remote.ids) ?? []),
      readEvents(live, here),
    ),
  )
  // The id is dropped because its number may belong to another event here. Seconds become
  // milliseconds for Date: 1700000000 turns into 1700000000000.
  importWordCountEvents(
    transaction,
    missing.map(({ id: _, created_at, ...event }) => ({
      ...event,
      created_at: new Date(created_at * 1000),
    })),
  )
}

/** Ten years of writing are hundreds of thousands of events, nearly all of them on both sides. */
function findDifferentDays(live: SqliteConnection, remote: MergeContext['remote']) {
  const nameDay = ({ project_id, date_key, totals }: SummedDay) =>
    `${project_id} ${date_key} ${totals}`
  const known = new Set(sumDays(live).map(nameDay))
  return sumDays(remote.connection).flatMap(there => {
    const project_id = findEntityId(remote.ids, 'project', there.project_id)
    // A book that has no counterpart here has no place for its events, so its days are passed
    // over.
    if (project_id === undefined) return []
    const here = { ...there, project_id }
    return known.has(nameDay(here)) ? [] : [{ here, there }]
  })
}

type SummedDay = Day & { readonly totals: string }

/**
 * Two events at 100 and 160 with 5 and -2 net words give “2 260 3 0.0” if neither has new words.
 * total() is used for new_word_count because sum() over nothing but NULL is NULL, which would make
 * the whole joined string NULL.
 */
const sumDays = (connection: SqliteConnection) =>
  connection
    .prepare<[], SummedDay>(
      `SELECT project_id, date_key,
        count(*) || ' ' || sum(created_at) || ' ' || sum(net_words) || ' ' || total(new_word_count)
          AS totals
      FROM word_count_events GROUP BY project_id, date_key`,
    )
    .all()

const readEvents = (connection: SqliteConnection, { project_id, date_key }: Day) =>
  connection
    .prepare<[number, string], StoredEvent>(
      'SELECT * FROM word_count_events WHERE project_id = ? AND date_key = ? ORDER BY id',
    )
    .all(project_id, date_key)

function toLocalEvent(event: StoredEvent, ids: IdMaps): StoredEvent | null {
  const project_id = findEntityId(ids, 'project', event.project_id)
  const entity_id = findEntityId(ids, event.entity_type, event.entity_id)
  if (project_id === undefined || entity_id === undefined) return null
  const { parent_entity_type: kind, parent_entity_id: parent } = event
  // An unknown parent becomes null and the event is still kept, unlike an event whose own entity
  // is unknown.
  const parent_entity_id = (kind && parent !== null && findEntityId(ids, kind, parent)) || null
  return { ...event, project_id, entity_id, parent_entity_id }
}

/** Events have no uuid. Equal ones within one second are told apart by their number only. */
function withoutKnownEvents(events: readonly StoredEvent[], known: readonly StoredEvent[]) {
  const nameEvent = (event: StoredEvent) =>
    [
      event.entity_type,
      event.entity_id,
      event.created_at,
      event.net_words,
      event.new_word_count,
    ].join(' ')
  // Counts how many equal events are still to be matched. With one known here and three coming in,
  // the count goes 1, 0, -1: the first is taken as known and the other two are kept.
  const left = new Map<string, number>()
  for (const name of known.map(nameEvent)) left.set(name, (left.get(name) ?? 0) + 1)
  return events.filter(event => {
    const name = nameEvent(event)
    const count = left.get(name) ?? 0
    left.set(name, count - 1)
    return count <= 0
  })
}
