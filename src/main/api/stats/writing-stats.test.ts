/*
 * Tests word totals, recorded changes and daily goals, with a new project for each test. Inserting
 * a segment or concept puts words into the total without an event, whereas `write` updates the row
 * and records one, so that its words count as written that day. The goal tests rest on this
 * difference. They also hold the date at one noon and set the deadline to that day, which makes
 * the goal the target less the starting count.
 */
import { restoreDeletedItem } from '@main/api/trash/restore-item'
import { getDb, inTransaction } from '@main/db/database'
import { insertConcept, insertProject, insertSegment } from '@main/db/testing/rows'
import { workspacePerTest } from '@main/db/testing/workspace-per-test'
import { entityTypesTable } from '@shared/db/schemas/concept'
import { sidebarConceptTagDisplayPreferencesTable } from '@shared/db/schemas/editor-preferences'
import { projectsTable } from '@shared/db/schemas/project'
import { foldersTable, segmentsTable } from '@shared/db/schemas/segment'
import {
  dailyWordCountsTable,
  dailyWritingStatsTable,
  projectWordCountTotalsTable,
  wordCountEventsTable,
} from '@shared/db/schemas/writing-stats'
import { toLocalDateKey } from '@shared/stats/date-key'
import { eq } from 'drizzle-orm'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { touchProjectInDatabase } from '../project-activity/touch-project'
import { getWordCountExclusionState } from './counted-words'
import {
  getDailyWritingStats,
  getRecentWritingActivity,
  refreshTodayWritingGoal,
} from './daily-writing-stats'
import { getProjectTotalWordCount } from './project-word-total'
import {
  announceWordCountActivity,
  recordWordCountActivity,
  registerDiscordPresenceWordCountNotifier,
  type WordCountActivityInput,
} from './word-count-activity'

let projectId: number

workspacePerTest()
beforeEach(() => {
  projectId = insertProject().id
})
afterEach(() => {
  vi.restoreAllMocks()
})

/**
 * Reads projectId when called, so it works only inside a test, after beforeEach has set it.
 */
const insertFolder = (values: Partial<typeof foldersTable.$inferInsert> = {}) =>
  getDb()
    .insert(foldersTable)
    .values({ project_id: projectId, name: 'Part', folder_type: 'segment', ...values })
    .returning()
    .get().id

/** What a save does: the row first, then the event. */
function write(
  segmentId: number,
  previousWordCount: number,
  newWordCount: number,
  more: Partial<WordCountActivityInput> = {},
) {
  // A save to another branch leaves the segment's own row, and with it the project's total, as it
  // was.
  if (!more.isAlternateBranch) {
    const change = { word_count: newWordCount }
    getDb().update(segmentsTable).set(change).where(eq(segmentsTable.id, segmentId)).run()
  }
  const entity = { projectId, entityType: 'segment', entityId: segmentId } as const
  // `more` is spread last, so a test can override any field, such as `at`.
  const activity = { ...entity, previousWordCount, newWordCount, ...more }
  const event = inTransaction(tx => recordWordCountActivity(tx, activity))
  // Comes after inTransaction has returned, because an event may be announced only once it is
  // committed.
  announceWordCountActivity(event)
  return event
}

describe('which words count', () => {
  it('leaves out a folder with everything below it, but not through the trash', () => {
    // The powers of ten show in the sum which segments counted. The 1 is left out through a folder
    // two levels up and the 100 by its own mark. The 10 counts although its trashed folder lies in
    // the excluded one, so the total is 10 + 1000 and two segments are excluded.
    const top = insertFolder({ exclude_from_word_count: 1 })
    const middle = insertFolder({ parent_folder_id: top })
    const trashed = insertFolder({ parent_folder_id: top, deleted_at: new Date() })
    insertSegment(projectId, {
      word_count: 1,
      folder_id: insertFolder({ parent_folder_id: middle }),
    })
    insertSegment(projectId, { word_count: 10, folder_id: trashed })
    insertSegment(projectId, { word_count: 100, exclude_from_word_count: 1 })
    insertSegment(projectId, { word_count: 1000 })
    expect(getProjectTotalWordCount(projectId)).toBe(1010)
    expect(getWordCountExclusionState(getDb(), projectId).excludedSegmentIds.size).toBe(2)
  })

  it('ends where folders lie in each other', () => {
    const one = insertFolder({ exclude_from_word_count: 1 })
    const other = insertFolder({ parent_folder_id: one })
    // A folder's parent must exist first, so the loop is closed by an update. The total of 0 shows
    // that the search ends and that the exclusion still reaches the second folder.
    getDb()
      .update(foldersTable)
      .set({ parent_folder_id: other })
      .where(eq(foldersTable.id, one))
      .run()
    insertSegment(projectId, { word_count: 5, folder_id: other })
    expect(getProjectTotalWordCount(projectId)).toBe(0)
  })

  it('leaves out concepts by type or all at once', () => {
    const type = getDb()
      .insert(entityTypesTable)
      .values({ project_id: projectId, name: 'Places', exclude_from_word_count: 1 })
      .returning()
      .get()
    insertConcept(projectId, { word_count: 1, type_id: type.id })
    insertConcept(projectId, { word_count: 10 })
    expect(getProjectTotalWordCount(projectId)).toBe(10)
    getDb()
      .insert(sidebarConceptTagDisplayPreferencesTable)
      .values({ project_id: projectId, exclude_all_concept_word_counts: 1 })
      .run()
    // The total of 10 was stored by the call above, so getting 0 also shows that the new
    // preference made the kept total stale.
    expect(getProjectTotalWordCount(projectId)).toBe(0)
  })

  it('is kept by the writer, so that a reader has nothing to store', () => {
    const { id } = insertSegment(projectId, { word_count: 5 })
    inTransaction(transaction => {
      transaction.update(segmentsTable).set({ word_count: 7 }).where(eq(segmentsTable.id, id)).run()
      touchProjectInDatabase(projectId, transaction)
    })
    // Read straight from the table: getProjectTotalWordCount would recount a stale total and hide
    // that the writer had not stored it.
    expect(getDb().select().from(projectWordCountTotalsTable).get()).toMatchObject({
      total_words: 7,
      is_stale: 0,
    })
  })
})

describe('recording', () => {
  it('adds the changes of a day up and keeps each of them', () => {
    const { id } = insertSegment(projectId)
    write(id, 0, 120)
    write(id, 120, 100)
    // Equal counts return null and add no event, which is why only two rows are expected below.
    expect(write(id, 100, 100)).toBeNull()
    expect(getDb().select().from(wordCountEventsTable).all()).toMatchObject([
      { net_words: 120, words_added: 120, words_removed: 0, previous_word_count: 0 },
      { net_words: -20, words_added: 0, words_removed: 20, new_word_count: 100 },
    ])
    // The net column ends at 120 - 20 = 100, while the other two keep their gross sums.
    expect(getDb().select().from(dailyWordCountsTable).all()).toMatchObject([
      { word_count: 100, words_added: 120, words_removed: 20 },
    ])
  })

  it('files words under the day they were written on', () => {
    const { id } = insertSegment(projectId)
    // Two minutes apart across local midnight. Months count from 0 in this constructor, so 2 is
    // March.
    write(id, 0, 5, { at: new Date(2025, 2, 8, 23, 59) })
    write(id, 5, 6, { at: new Date(2025, 2, 9, 0, 1) })
    const days = getDb()
      .select({ date: dailyWordCountsTable.date })
      .from(dailyWordCountsTable)
      .all()
    expect(days).toEqual([{ date: '2025-03-08' }, { date: '2025-03-09' }])
  })

  it('tells the chat presence of a segment, and survives its failure', async () => {
    // Throws on its first call, which is the one that the write below causes. Were the error not
    // caught in the notifier's callback, it would be uncaught and fail the run.
    const heard = vi.fn().mockImplementationOnce(() => {
      throw new Error('no chat')
    })
    vi.spyOn(console, 'warn').mockImplementation(() => {})
    registerDiscordPresenceWordCountNotifier(heard)
    write(insertSegment(projectId).id, 0, 5, { titleSnapshot: 'Tide' })
    expect(heard).not.toHaveBeenCalled()
    // Immediates run in the order they were queued, so the notifier has been called by the time
    // this one resolves.
    await new Promise(setImmediate)
    expect(heard).toHaveBeenCalledWith(expect.objectContaining({ name: 'Tide', wordCount: 5 }))
  })
})

describe('the goal of a day', () => {
  // all of it on one day, also when the clock strikes midnight meanwhile
  const noon = new Date('2025-03-10T12:00')
  const today = toLocalDateKey(noon)
  // Only Date is faked; setImmediate and the other timers stay real.
  beforeEach(() => void vi.useFakeTimers({ toFake: ['Date'], now: noon }))
  afterEach(() => void vi.useRealTimers())
  // With the deadline on the same day, everything still missing is due at once. This changes the
  // settings alone: a goal already stored stays until refreshTodayWritingGoal runs.
  const setGoal = (target: number) =>
    getDb()
      .update(projectsTable)
      .set({ target_rorar_length: target, target_deadline_date: today })
      .where(eq(projectsTable.id, projectId))
      .run()

  it('is shown before the first writing without being stored', () => {
    insertSegment(projectId, { word_count: 300 })
    setGoal(1000)
    expect(getDailyWritingStats(projectId)).toMatchObject({ words_written: 0, goal_words: 700 })
    expect(getDb().select().from(dailyWritingStatsTable).all()).toEqual([])
  })

  it('is fixed by the first writing and follows only the goal settings', () => {
    const { id } = insertSegment(projectId, { word_count: 300 })
    setGoal(1000)
    write(id, 300, 350)
    write(id, 350, 400)
    // The first write fixed the start at 350 - 50 = 300 and the goal at 1000 - 300 = 700. The
    // second only raised the written words to 100.
    expect(getDailyWritingStats(projectId)).toMatchObject({
      words_written: 100,
      goal_words: 700,
      starting_word_count: 300,
    })
    setGoal(2000)
    // The morning count is still 400 - 100 = 300, so the new target gives 2000 - 300 = 1700.
    refreshTodayWritingGoal(getDb(), projectId)
    expect(getRecentWritingActivity(projectId)).toMatchObject([{ date: today, goal_words: 1700 }])
  })

  it('asks nobody to write what was imported after the first words of the day', () => {
    const { id } = insertSegment(projectId)
    write(id, 0, 50)
    // Brings 800 words in without an event. The total is then 850, of which 50 were written today,
    // so the goal starts from 800 and asks for 200.
    insertSegment(projectId, { word_count: 800 })
    setGoal(1000)
    refreshTodayWritingGoal(getDb(), projectId)
    expect(getDailyWritingStats(projectId)).toMatchObject({ words_written: 50, goal_words: 200 })
  })

  it('counts words on another branch as written, yet not as part of the book', () => {
    const { id } = insertSegment(projectId, { word_count: 300 })
    setGoal(1000)
    // The branch goes from 20 to 50 words while the row keeps its 300. Had the 30 been subtracted,
    // the start would be 270.
    write(id, 20, 50, { isAlternateBranch: true })
    expect(getDailyWritingStats(projectId)).toMatchObject({
      words_written: 30,
      starting_word_count: 300,
    })
  })

  it('is what was written, whatever becomes of the text', () => {
    const one = insertSegment(projectId, { word_count: 400 }).id
    const two = insertSegment(projectId, { word_count: 300 }).id
    setGoal(1000)
    // Fixes the day: 450 + 300 less the 50 written gives a start of 700 and a goal of 300. The
    // -300 and +300 that follow cancel out, and they still do after the emptied segment is
    // deleted, so 50 words remain.
    write(one, 400, 450)
    // joined: cut here, pasted there, and the empty one thrown away
    write(two, 300, 0)
    write(one, 450, 750)
    getDb()
      .update(segmentsTable)
      .set({ deleted_at: new Date() })
      .where(eq(segmentsTable.id, two))
      .run()
    // Without a change of count nothing is recorded, so the stored row must already be right from
    // the write before.
    write(one, 750, 750)
    const reached = { words_written: 50, goal_words: 300 }
    expect(getDailyWritingStats(projectId)).toMatchObject(reached)
    expect(getRecentWritingActivity(projectId)).toMatchObject([reached])
  })

  it('is not reached by what is left out of the word count', () => {
    const folder = insertFolder({ exclude_from_word_count: 1 })
    const research = insertSegment(projectId, { folder_id: folder }).id
    const story = insertSegment(projectId).id
    setGoal(1000)
    // These 800 words are recorded like any others, but the excluded folder keeps them out of the
    // day's sum.
    write(research, 0, 800)
    write(story, 0, 30)
    expect(getRecentWritingActivity(projectId)).toMatchObject([{ words_written: 30 }])
  })

  it('is right again once a chapter is back that was missing at the first words of the day', () => {
    const deleted = insertSegment(projectId, { word_count: 600, deleted_at: new Date() }).id
    const { id } = insertSegment(projectId, { word_count: 100 })
    setGoal(1000)
    write(id, 100, 101)
    expect(getDailyWritingStats(projectId).goal_words).toBe(900)
    // The row already has a goal, which reading would not change, so the restore itself has to
    // refresh it. The total is now 701, less 1 written gives a start of 700, and the goal drops
    // from 900 to 300.
    restoreDeletedItem({ entityType: 'segment', id: deleted })
    expect(getDailyWritingStats(projectId)).toMatchObject({ words_written: 1, goal_words: 300 })
  })
})
