/*
 * Tests the blocks of a project against a database: how they are stored, ordered, counted and
 * deleted, and which labels they carry. Each test works on a project of its own, inserted by
 * beforeEach, and reads the results back through the same functions that the app calls.
 */
import { getProjectLabelUsage } from '@main/api/label/label-records'
import { getDb } from '@main/db/database'
import { insertProject } from '@main/db/testing/rows'
import { workspacePerTest } from '@main/db/testing/workspace-per-test'
import { projectBlocksTable } from '@shared/db/schemas/block'
import {
  entityLabelsJunctionTable,
  labelScopesJunctionTable,
  labelsTable,
} from '@shared/db/schemas/label'
import { beforeEach, expect, it } from 'vitest'
import {
  createProjectBlock,
  deleteProjectBlock,
  getProjectBlocks,
  updateProjectBlock,
} from './project-blocks'

let projectId: number
workspacePerTest()
beforeEach(() => {
  projectId = insertProject().id
})

const contentJson = { type: 'doc', content: [] }

it('keeps blocks trimmed, counts their use and lists favourites first', async () => {
  // The blanks around the name must go, and a description of nothing but blanks must be stored as
  // null.
  const plain = createProjectBlock({ projectId, name: ' Letter ', description: ' ', contentJson })
  const favorite = createProjectBlock({ projectId, name: 'Omen', contentJson, favorite: true })
  expect(plain).toMatchObject({
    name: 'Letter',
    description: null,
    preview_text: '',
    usage_count: 0,
    content_json: contentJson,
  })
  // Sets both blocks to the same old edit time, so the update below makes the plain one the
  // latest. The favourite must still come first, which shows that being a favourite outweighs the
  // time.
  getDb()
    .update(projectBlocksTable)
    .set({ updated_at: new Date(0) })
    .run()
  // bumpUsage wins over usageCount: the count goes from 0 to 1, not to 10.
  const used = updateProjectBlock(plain.id, { bumpUsage: true, usageCount: 10 })
  expect(used.usage_count).toBe(1)
  expect(used.last_used_at).toMatch(/Z$/)
  expect(getProjectBlocks(projectId).map(({ id }) => id)).toEqual([favorite.id, plain.id])
  await deleteProjectBlock(plain.id)
  // Deleting the same block again must pass without an error, whereas updating it must throw.
  await deleteProjectBlock(plain.id)
  expect(() => updateProjectBlock(plain.id, {})).toThrow(`Block with id ${plain.id} not found`)
})

it('shows the live labels of a block with their scopes', async () => {
  const block = createProjectBlock({ projectId, name: 'Letter', contentJson })
  // One live label and one deleted label, both assigned to the block below, so that the deleted
  // one can be missing from the result only because it is left out on reading.
  const labels = getDb()
    .insert(labelsTable)
    .values(
      [{ name: 'Form' }, { name: 'Old', deleted_at: new Date() }].map(label => ({
        project_id: projectId,
        ...label,
      })),
    )
    .returning()
    .all()
  // Two scope rows for one label must come back as a single label with the scopes joined by a
  // comma.
  const scopes = (['segment', 'concept'] as const).map(scope => ({
    label_id: labels[0]!.id,
    scope,
  }))
  getDb().insert(labelScopesJunctionTable).values(scopes).run()
  const assignments = labels.map(({ id }) => ({
    entity_type: 'block' as const,
    entity_id: block.id,
    label_id: id,
  }))
  getDb().insert(entityLabelsJunctionTable).values(assignments).run()
  expect(getProjectBlocks(projectId)[0]?.labels).toMatchObject([
    { name: 'Form', scope: 'segment,concept' },
  ])
  await deleteProjectBlock(block.id)
  expect(getProjectLabelUsage(projectId)).toEqual([])
})
