import {
  calculateProjectTotalWordCount,
  getWordCountExclusionState,
} from '@main/api/stats/counted-words'
import { parseDateKeyAsLocalDate, toLocalDateKey } from '@shared/stats/date-key'
import { buildGoalPlan, isActiveWeekday, sanitizeWritingDaysMask } from '@shared/stats/goal-plan'
import type { DataMigration, MigrationContext } from './migration'

/** No earlier day had a goal. */
const GOALS_SHIPPED = '2026-06-07'

type Day = Readonly<{
  id: number
  project_id: number
  date: string
  target: number
  deadline: string
  mask: string | null
}>

/** Fills in the goal of past writing days that were stored without one. */
export const runDailyWritingGoalBackfillV2Migration: DataMigration = context => {
  const { sqlite } = context
  const days = sqlite
    .prepare<[string, string], Day>(
      `SELECT day.id, project_id, date, target_rorar_length AS target, target_deadline_date AS deadline, writing_days_mask AS mask
      FROM daily_writing_stats AS day JOIN projects ON projects.id = project_id
      WHERE goal_words IS NULL AND date >= ? AND date < ? AND date <= target_deadline_date AND target_rorar_length > 0`,
    )
    .all(GOALS_SHIPPED, toLocalDateKey(new Date()))
  const write = sqlite.prepare(
    'UPDATE daily_writing_stats SET goal_words = @goal, required_words = @goal, starting_word_count = @words WHERE id = @id',
  )
  for (const projectId of new Set(days.map(day => day.project_id))) {
    const wordsBefore = readPastTotals(context, projectId)
    for (const { id, date, target, deadline, mask } of days.filter(
      day => day.project_id === projectId,
    )) {
      const today = parseDateKeyAsLocalDate(date)
      if (!isActiveWeekday(today, sanitizeWritingDaysMask(mask))) continue
      const words = wordsBefore(date)
      const plan = buildGoalPlan({
        currentWords: words,
        targetWords: target,
        deadlineDate: deadline,
        writingDaysMask: mask,
        today,
      })
      write.run({ id, words, goal: plan.requiredWordsPerDay })
    }
  }
}

/** Returns the project's words at the start of a day: today's, less all that was written since. */
function readPastTotals(
  { sqlite, transaction }: MigrationContext,
  projectId: number,
): (date: string) => number {
  const { excludedSegmentIds, excludedConceptIds } = getWordCountExclusionState(
    transaction,
    projectId,
  )
  const counted = (table: string, excluded: ReadonlySet<number>) =>
    `entity_id IN (SELECT id FROM ${table} WHERE deleted_at IS NULL AND id NOT IN (${[...excluded].join()}))`
  const written = sqlite
    .prepare<[number], { date: string; words: number }>(
      `SELECT date, sum(word_count) AS words FROM daily_word_counts WHERE project_id = ? AND CASE entity_type
        WHEN 'segment' THEN ${counted('segments', excludedSegmentIds)}
        WHEN 'concept' THEN ${counted('concepts', excludedConceptIds)} END
      GROUP BY date`,
    )
    .all(projectId)
  const current = calculateProjectTotalWordCount(transaction, projectId)
  return date =>
    Math.max(
      0,
      written.reduce((total, day) => (day.date >= date ? total - day.words : total), current),
    )
}
