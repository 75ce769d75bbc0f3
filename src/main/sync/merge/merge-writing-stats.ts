import { importWordCountEvents, type WordCountEvent } from '@main/api/stats/word-count-activity'
import type { SqliteConnection } from '@main/db/open-database'
import { findEntityId, type IdMaps } from './id-maps'
import type { MergeContext } from './merge-context'

/** As SQLite stores it: the time is in seconds. */
type StoredEvent = Omit<WordCountEvent, 'created_at'> & { readonly created_at: number }

/** Copies the other computer's writing since the ancestor, which would else be gone on both. */
export function mergeWritingStats({ transaction, live, remote, base }: MergeContext): void {
  const lastShared = base.connection.prepare('SELECT max(id) FROM word_count_events').pluck().get()
  const events = remote.connection
    .prepare<[unknown], StoredEvent>('SELECT * FROM word_count_events WHERE id > ? ORDER BY id')
    .all(lastShared ?? 0)
    .flatMap(event => toLocalEvent(event, remote.ids) ?? [])
  const missing = withoutKnownEvents(live, events).map(({ id: _, created_at, ...event }) => ({
    ...event,
    created_at: new Date(created_at * 1000),
  }))
  importWordCountEvents(transaction, missing)
}

function toLocalEvent(event: StoredEvent, ids: IdMaps): StoredEvent | null {
  const project_id = findEntityId(ids, 'project', event.project_id)
  const entity_id = findEntityId(ids, event.entity_type, event.entity_id)
  if (project_id === undefined || entity_id === undefined) return null
  const { parent_entity_type: kind, parent_entity_id: parent } = event
  const parent_entity_id = (kind && parent !== null && findEntityId(ids, kind, parent)) || null
  return { ...event, project_id, entity_id, parent_entity_id }
}

/** Events have no uuid, and an earlier merge from the same ancestor may have brought some already. */
function withoutKnownEvents(live: SqliteConnection, events: readonly StoredEvent[]): StoredEvent[] {
  const findTwins = live
    .prepare<[StoredEvent], number>(
      `SELECT id FROM word_count_events
      WHERE project_id = @project_id AND entity_type = @entity_type AND entity_id = @entity_id
        AND date_key = @date_key AND created_at = @created_at AND net_words = @net_words
        AND new_word_count IS @new_word_count`,
    )
    .pluck()
  const matched = new Set<number>()
  return events.filter(event => {
    const twin = findTwins.all(event).find(id => !matched.has(id))
    if (twin !== undefined) matched.add(twin)
    return twin === undefined
  })
}
