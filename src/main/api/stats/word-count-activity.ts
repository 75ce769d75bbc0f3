/*
 * Turns a changed word count into an event row, adds it to the running counts of its day and, for
 * segments and concepts, then updates the day's writing stats, all in the caller's transaction.
 * Imported events take the same path, but each affected day is updated once, after the last event
 * is in. Announcing is a separate step for after the commit: a registered notifier hears of the
 * change in a later turn of the event loop.
 */
import type { Transaction } from '@main/db/database'
import { debugLogger } from '@main/utils/logger'
import { dailyWordCountsTable, wordCountEventsTable } from '@shared/db/schemas/writing-stats'
import type { DocumentOwner } from '@shared/documents/document-owner'
import { toLocalDateKey } from '@shared/stats/date-key'
import { sql } from 'drizzle-orm'
import { updateDailyWritingStats } from './daily-writing-stats'

export type WordCountEvent = typeof wordCountEventsTable.$inferSelect

/** What is told of a change of words once it is committed. */
export type RecordedActivity = Pick<
  WordCountEvent,
  'entity_type' | 'entity_id' | 'title_snapshot' | 'new_word_count'
>

export type WordCountActivityInput = {
  readonly projectId: number
  readonly entityType: WordCountEvent['entity_type']
  readonly entityId: number
  readonly previousWordCount: number
  readonly newWordCount: number
  readonly titleSnapshot?: string | null
  readonly sourceField?: WordCountEvent['source_field']
  readonly parentEntityType?: WordCountEvent['parent_entity_type']
  readonly parentEntityId?: number | null
  /** The save went to a branch whose words are not the project's. */
  readonly isAlternateBranch?: boolean
  readonly at?: Date
}

export type PresenceWordCount = {
  readonly entityType: DocumentOwner['type']
  readonly id: number
  readonly name: string | null
  readonly wordCount: number
}

type PresenceNotifier = (change: PresenceWordCount) => void

/**
 * One slot for the whole module: a second registration replaces the first, and while it is null
 * changes go unannounced.
 */
let notifyPresence: PresenceNotifier | null = null

/** Chat presence shows what the writer is at; it asks to hear of it here. */
export function registerDiscordPresenceWordCountNotifier(notifier: PresenceNotifier): void {
  notifyPresence = notifier
}

/**
 * Records one change of a word count, after the changed row was written. Null when the count stayed.
 * The caller announces the event once it is committed.
 */
export function recordWordCountActivity(
  transaction: Transaction,
  input: WordCountActivityInput,
): RecordedActivity | null {
  // Only the net change is known here. From 120 to 100 it is -20, stored as 0 added and 20
  // removed; ten words swapped for ten others give 0 and leave no event.
  const net = input.newWordCount - input.previousWordCount
  if (net === 0) return null
  // One instant yields both created_at and the date key, so the two can't disagree around
  // midnight.
  const at = input.at ?? new Date()
  const change = {
    project_id: input.projectId,
    entity_type: input.entityType,
    entity_id: input.entityId,
    words_added: Math.max(0, net),
    words_removed: Math.max(0, -net),
    created_at: at,
  }
  const date = toLocalDateKey(at)
  const event = {
    ...change,
    parent_entity_type: input.parentEntityType,
    parent_entity_id: input.parentEntityId,
    source_field: input.sourceField,
    title_snapshot: input.titleSnapshot ?? null,
    net_words: net,
    previous_word_count: input.previousWordCount,
    new_word_count: input.newWordCount,
    date_key: date,
  }
  transaction.insert(wordCountEventsTable).values(event).run()
  // Has to come before updateDailyWritingStats, which sums these counts to get the words of the
  // day.
  addToDay(transaction, { ...change, date, word_count: net })
  const { entityType, entityId } = input
  if (entityType === 'segment' || entityType === 'concept') {
    // Naming the document keeps its words from being subtracted when the day's starting total is
    // derived.
    const alternate = input.isAlternateBranch ? { type: entityType, id: entityId } : undefined
    updateDailyWritingStats(transaction, input.projectId, date, alternate)
  }
  return event
}

/** Adds the events that another computer recorded, and brings their days up to date. */
export function importWordCountEvents(
  transaction: Transaction,
  events: readonly Omit<WordCountEvent, 'id'>[],
): void {
  // Keyed by project and date, so many events of one day lead to a single update.
  const writingDays = new Map<string, readonly [projectId: number, date: string]>()
  for (const event of events) {
    const { project_id, entity_type, date_key: date, net_words } = event
    transaction.insert(wordCountEventsTable).values(event).run()
    addToDay(transaction, { ...event, date, word_count: net_words })
    if (entity_type === 'segment' || entity_type === 'concept') {
      writingDays.set(`${project_id} ${date}`, [project_id, date])
    }
  }
  // Inside the loop, the first update of a new day could fix its goal from only part of its words.
  for (const day of writingDays.values()) updateDailyWritingStats(transaction, ...day)
}

/** Tells the chat presence of a committed change, without holding up or failing the save. */
export function announceWordCountActivity(event: RecordedActivity | null): void {
  // A null event has an undefined type here, so it returns at this line too.
  if (event?.entity_type !== 'segment' && event?.entity_type !== 'concept') return
  notifyDiscordPresenceWordCount({
    entityType: event.entity_type,
    id: event.entity_id,
    name: event.title_snapshot,
    wordCount: event.new_word_count ?? 0,
  })
}

export function notifyDiscordPresenceWordCount(change: PresenceWordCount): void {
  const notifier = notifyPresence
  if (!notifier) return
  // An error thrown in this callback would reach no caller and end up as an uncaught exception,
  // hence the catch inside it.
  setImmediate(() => {
    try {
      notifier(change)
    } catch (error) {
      debugLogger.system('warn', 'Could not tell the chat presence of a word count', error)
    }
  })
}

/**
 * The first change of a document on a date inserts its row, later ones add to it; `excluded` is
 * SQLite's name for the row that met the conflict. After +120 and -20 the row holds 100 net, 120
 * added and 20 removed.
 */
function addToDay(transaction: Transaction, day: typeof dailyWordCountsTable.$inferInsert): void {
  const { project_id, entity_type, entity_id, date, ...counts } = dailyWordCountsTable
  transaction
    .insert(dailyWordCountsTable)
    .values(day)
    .onConflictDoUpdate({
      target: [project_id, entity_type, entity_id, date],
      set: {
        word_count: sql`${counts.word_count} + excluded.word_count`,
        words_added: sql`${counts.words_added} + excluded.words_added`,
        words_removed: sql`${counts.words_removed} + excluded.words_removed`,
      },
    })
    .run()
}
