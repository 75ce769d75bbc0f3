import { recordWordCountActivity } from '@main/api/stats/word-count-activity'
import { getDb, inTransaction } from '@main/db/database'
import { insertImage, insertProject, insertSegment } from '@main/db/testing/rows'
import { workspacePerTest } from '@main/db/testing/workspace-per-test'
import { workspaceProfileIpcHandlers } from '@main/routes/workspace-profile'
import { imagesTable } from '@shared/db/schemas/media'
import { eq } from 'drizzle-orm'
import { describe, expect, it } from 'vitest'
import { getStreaks } from './streaks'

const { getWorkspaceProfile, getWorkspaceProfileStats, updateWorkspaceProfile } =
  workspaceProfileIpcHandlers

describe('getStreaks', () => {
  it.each([
    [['2024-03-02', '2024-03-01', '2024-02-29'], 3, 3],
    [['2024-03-01', '2024-02-29'], 2, 2],
    [['2024-02-28', '2024-02-29'], 0, 2],
    [['2023-12-31', '2024-01-01', '2024-01-03', '2024-01-03'], 0, 2],
    [[], 0, 0],
  ])('of %j on the second of March', (days, current, longest) => {
    expect(getStreaks(days, '2024-03-02')).toEqual({ current, longest })
  })
})

describe('the workspace profile', () => {
  workspacePerTest()

  it('keeps what is given within its bounds, and joined with the first book', () => {
    const created_at = new Date('2020-05-01T12:00:00Z')
    const image = insertImage(insertProject({ created_at }).id)
    expect(getWorkspaceProfile()).toMatchObject({
      avatarZoom: 1,
      isPublic: true,
      joinedAt: created_at,
    })
    const profile = updateWorkspaceProfile({
      avatarImageId: image.id,
      avatarPositionX: -10,
      avatarZoom: 5,
      description: '   ',
    })
    expect(profile).toMatchObject({ avatarPositionX: 0, avatarZoom: 3, description: null })
    expect(profile.avatarImage).toMatchObject({ id: image.id })
    expect(updateWorkspaceProfile({ avatarImageId: null }).avatarImage).toBeNull()
  })

  it('takes no image from the trash and no field that is not its own', () => {
    const image = insertImage(insertProject().id)
    getDb()
      .update(imagesTable)
      .set({ deleted_at: new Date() })
      .where(eq(imagesTable.id, image.id))
      .run()
    expect(() => updateWorkspaceProfile({ bannerImageId: image.id })).toThrow(
      'Selected banner image was not found',
    )
    expect(() => updateWorkspaceProfile({ shortcut_overrides: '{}' } as never)).toThrow()
    expect(() => getWorkspaceProfileStats(1969)).toThrow('Invalid profile activity year')
  })

  it('sums up the writing of all books', () => {
    const [first, second] = [insertProject({ name: 'B' }), insertProject({ name: 'A' })]
    const segment = insertSegment(second.id, { word_count: 70 })
    insertSegment(first.id, { word_count: 70 })
    inTransaction(tx =>
      recordWordCountActivity(tx, {
        projectId: second.id,
        entityType: 'segment',
        entityId: segment.id,
        previousWordCount: 0,
        newWordCount: 70,
        at: new Date(2024, 4, 5),
      }),
    )
    const stats = getWorkspaceProfileStats(2024)
    expect(stats).toMatchObject({ totalWords: 140, activeDays: 1, longestStreak: 1, segments: 2 })
    expect(stats.activity).toEqual([
      { date: '2024-05-05', wordsAdded: 70, wordsRemoved: 0, netWords: 70 },
    ])
    expect(stats.topProjects.map(({ name }) => name)).toEqual(['A', 'B'])
    expect(getWorkspaceProfileStats(2023).activity).toEqual([])
  })
})
