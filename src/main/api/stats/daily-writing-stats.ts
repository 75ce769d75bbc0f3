/*
 * Works out, for a project and a local date, the words written, the total the day started from and
 * the goal that follows. One planning function computes these values without storing them: the
 * reader returns them as they are, while the update after a recorded change inserts or updates the
 * day's row from the same plan. The caller has to have stored the day's counts and the document's
 * own word count first. Once a row holds a goal, updates replace only its written words; a
 * separate refresh recomputes today's goal.
 */
import { type Database, type DatabaseReader, getDb, type Transaction } from '@main/db/database'
import { preparedQuery } from '@main/db/prepared-query'
import { projectsTable } from '@shared/db/schemas/project'
import { dailyWordCountsTable, dailyWritingStatsTable } from '@shared/db/schemas/writing-stats'
import type { DocumentOwner } from '@shared/documents/document-owner'
import { parseDateKeyAsLocalDate, toLocalDateKey } from '@shared/stats/date-key'
import { buildGoalPlan, isActiveWeekday, sanitizeWritingDaysMask } from '@shared/stats/goal-plan'
import { and, desc, eq, gte, lte, ne, or, type SQL, sql } from 'drizzle-orm'
import {
  calculateProjectTotalWordCount,
  isOfStandingText,
  isTowardsGoal,
  isWriting,
} from './counted-words'

type StoredDay = typeof dailyWritingStatsTable.$inferSelect
export type DailyWritingStats = Omit<StoredDay, 'id'>

/**
 * `changed` is false only when the goal is left alone and the row already holds the present sum,
 * so the caller can skip the write.
 */
type DayPlan = {
  readonly existingId: number | null
  readonly changed: boolean
  readonly values: DailyWritingStats
}

/**
 * Counts rows, not calendar days: with gaps between writing days the list reaches further back
 * than ten days.
 */
const RECENT_DAYS = 10

/** Today as its first writing would fix it. Reading stores nothing: it would be a change to sync. */
export function getDailyWritingStats(projectId: number): DailyWritingStats {
  const today = toLocalDateKey(new Date())
  return getDb().transaction(
    transaction => planDailyWritingStats(transaction, projectId, today).values,
  )
}

/** The last days of writing, newest first. */
export function getRecentWritingActivity(projectId: number) {
  const day = dailyWritingStatsTable
  return getDb()
    .select({
      date: day.date,
      words_written: day.words_written,
      goal_words: day.goal_words,
      required_words: day.required_words,
    })
    .from(day)
    .innerJoin(projectsTable, eq(projectsTable.id, day.project_id))
    .where(
      and(
        eq(day.project_id, projectId),
        gte(day.date, sql`coalesce(${projectsTable.analytics_start_date}, '')`),
        lte(day.date, toLocalDateKey(new Date())),
      ),
    )
    .orderBy(desc(day.date))
    .limit(RECENT_DAYS)
    .all()
}

/**
 * Brings a day up to date after writing; its first writing fixes its goal. Words on another branch than
 * the primary, that of `alternate`, are written, yet none of the project's total.
 */
export function updateDailyWritingStats(
  transaction: Transaction,
  projectId: number,
  date: string,
  alternate?: DocumentOwner,
): void {
  const { existingId, changed, values } = planDailyWritingStats(
    transaction,
    projectId,
    date,
    alternate,
  )
  if (existingId === null) {
    transaction.insert(dailyWritingStatsTable).values(values).run()
  } else if (changed) {
    const isThisDay = eq(dailyWritingStatsTable.id, existingId)
    transaction.update(dailyWritingStatsTable).set(values).where(isThisDay).run()
  }
}

/**
 * Computes the row a day should have. A row whose goal is settled keeps it, along with its
 * starting count, and only takes the new sum of words. Otherwise both are derived: a total of 350
 * after 50 written words gives a start of 300, and a target of 1000 due that day a goal of 700.
 */
export function planDailyWritingStats(
  database: DatabaseReader,
  projectId: number,
  date: string,
  alternate?: DocumentOwner,
): DayPlan {
  const written = sumWordsOfDay(database, projectId, date, isTowardsGoal(projectId))
  const stored = readDay(database, projectId, date)
  // A null goal is filled in only while the date is today. An older row keeps its null, since a
  // goal derived now would rest on the present total and settings.
  const needsGoal = !stored || (stored.goal_words === null && date === toLocalDateKey(new Date()))
  if (!needsGoal) {
    const { id, ...values } = stored
    const changed = values.words_written !== written
    return { existingId: id, changed, values: { ...values, words_written: written } }
  }
  const starting_word_count = countMorningWords(database, projectId, date, alternate)
  const goal = goalForDay(database, projectId, date, starting_word_count)
  const values = {
    project_id: projectId,
    date,
    words_written: written,
    goal_words: goal,
    required_words: goal,
    starting_word_count,
  }
  return { existingId: stored?.id ?? null, changed: true, values }
}

/**
 * After a change of target, deadline or writing days, or a return from the trash: today's goal anew, from
 * this morning's count. What came in since counts as if it had stood there: it wasn't written today.
 */
export function refreshTodayWritingGoal(database: Database, projectId: number): void {
  const today = toLocalDateKey(new Date())
  const stored = readDay(database, projectId, today)
  if (!stored) return
  // The larger start wins. If 50 words fixed a start of 0 and 800 were then imported without an
  // event, the total of 850 less 50 gives 800, and a target of 1000 leaves 200. If text was
  // removed instead, the stored count stands and the goal doesn't grow.
  const startingWords = Math.max(
    stored.starting_word_count,
    countMorningWords(database, projectId, today),
  )
  const goal = goalForDay(database, projectId, today, startingWords)
  // The starting count stays as the first writing fixed it, so a later refresh compares with that
  // one again.
  database
    .update(dailyWritingStatsTable)
    .set({ goal_words: goal, required_words: goal })
    .where(eq(dailyWritingStatsTable.id, stored.id))
    .run()
}

export function goalForDay(
  database: DatabaseReader,
  projectId: number,
  date: string,
  startingWordCount: number,
): number {
  const project = database
    .select({
      target: projectsTable.target_rorar_length,
      deadlineDate: projectsTable.target_deadline_date,
      writingDaysMask: projectsTable.writing_days_mask,
    })
    .from(projectsTable)
    .where(eq(projectsTable.id, projectId))
    .get()
  if (!project) throw new Error('Project not found')
  // `new Date('2025-03-10')` would mean midnight UTC, still 9 March in the Americas, and the check
  // below would look at the wrong weekday.
  const today = parseDateKeyAsLocalDate(date)
  if (!isActiveWeekday(today, sanitizeWritingDaysMask(project.writingDaysMask))) return 0
  return buildGoalPlan({
    ...project,
    currentWords: startingWordCount,
    targetWords: project.target ?? 0,
    today,
  }).requiredWordsPerDay
}

/** The words of a day in some of the texts. */
export function sumWordsOfDay(
  database: DatabaseReader,
  projectId: number,
  date: string,
  texts: SQL | undefined,
) {
  const { project_id, date: day, word_count } = dailyWordCountsTable
  // The sum is net and can be negative; without rows SQL's sum is null, hence the coalesce.
  const found = database
    .select({ words: sql<number>`coalesce(sum(${word_count}), 0)` })
    .from(dailyWordCountsTable)
    .where(and(eq(project_id, projectId), eq(day, date), isWriting(dailyWordCountsTable), texts))
    .get()
  return found?.words ?? 0
}

/** The project's total before the day's writing. */
function countMorningWords(
  database: DatabaseReader,
  projectId: number,
  date: string,
  alternate?: DocumentOwner,
): number {
  const { entity_type, entity_id } = dailyWordCountsTable
  // Words on an alternate branch are not in the total, so subtracting them would make the start
  // too low. The `or` drops just the rows where type and id both match that document.
  const inTotal = and(
    isOfStandingText(projectId),
    alternate && or(ne(entity_type, alternate.type), ne(entity_id, alternate.id)),
  )
  const written = sumWordsOfDay(database, projectId, date, inTotal)
  return Math.max(0, calculateProjectTotalWordCount(database, projectId) - written)
}

const readDay = (database: DatabaseReader, projectId: number, date: string) =>
  storedDay(database).get({ projectId, date })

const storedDay = preparedQuery(database =>
  database
    .select()
    .from(dailyWritingStatsTable)
    .where(
      and(
        eq(dailyWritingStatsTable.project_id, sql.placeholder('projectId')),
        eq(dailyWritingStatsTable.date, sql.placeholder('date')),
      ),
    ),
)
