import { isWriting } from '@main/api/stats/counted-words'
import { getProjectTotalWordCount } from '@main/api/stats/project-word-total'
import { getDb } from '@main/db/database'
import { isOfFinishedProject } from '@main/db/live-rows'
import { conceptsTable } from '@shared/db/schemas/concept'
import { projectsTable } from '@shared/db/schemas/project'
import { segmentsTable } from '@shared/db/schemas/segment'
import { dailyWordCountsTable } from '@shared/db/schemas/writing-stats'
import { byName } from '@shared/utils/by-name'
import { and, asc, count, isNull, sql } from 'drizzle-orm'
import { getStreaks } from './streaks'

const TOP_PROJECTS = 5

/** What the writer has done in the whole workspace, and day by day in one year. */
export function getWorkspaceProfileStats(year: number) {
  const projects = readProjectTotals()
  const days = readCountedDays()
  const streaks = getStreaks(days.map(({ date }) => date))
  return {
    totalWords: sumOf(projects, 'totalWords'),
    concepts: countLive(conceptsTable),
    segments: countLive(segmentsTable),
    currentStreak: streaks.current,
    longestStreak: streaks.longest,
    totalProjects: projects.length,
    activeDays: days.length,
    wordsAdded: sumOf(days, 'wordsAdded'),
    wordsRemoved: sumOf(days, 'wordsRemoved'),
    activity: days.filter(({ date }) => date.startsWith(`${year}-`)),
    availableYears: [...new Set(days.map(({ date }) => Number(date.slice(0, 4))))].reverse(),
    topProjects: projects.slice(0, TOP_PROJECTS),
  }
}

function countLive(table: typeof conceptsTable | typeof segmentsTable): number {
  const isLive = and(isNull(table.deleted_at), isOfFinishedProject(table.project_id))
  const found = getDb().select({ rows: count() }).from(table).where(isLive).get()
  return found?.rows ?? 0
}

/** The longest first. */
function readProjectTotals() {
  const { id, name, archived } = projectsTable
  return getDb()
    .select({ id, name, archived })
    .from(projectsTable)
    .where(isOfFinishedProject(id))
    .all()
    .sort(byName)
    .map(project => ({ ...project, totalWords: getProjectTotalWordCount(project.id) }))
    .sort((a, b) => b.totalWords - a.totalWords)
}

function readCountedDays() {
  const { date, project_id, words_added, words_removed, word_count } = dailyWordCountsTable
  return getDb()
    .select({
      date,
      wordsAdded: sql<number>`sum(${words_added})`,
      wordsRemoved: sql<number>`sum(${words_removed})`,
      netWords: sql<number>`sum(${word_count})`,
    })
    .from(dailyWordCountsTable)
    .where(and(isOfFinishedProject(project_id), isWriting(dailyWordCountsTable)))
    .groupBy(date)
    .orderBy(asc(date))
    .all()
}

function sumOf<Key extends string>(rows: readonly Record<Key, number>[], key: Key): number {
  return rows.reduce((sum, row) => sum + row[key], 0)
}
