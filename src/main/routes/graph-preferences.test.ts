/*
 * Exercises the graph preference handlers against a database, covering partial saves and the
 * repair of stored JSON on reading. Each test starts with a newly inserted project.
 */
import { getSqliteConnection } from '@main/db/database'
import { insertProject } from '@main/db/testing/rows'
import { workspacePerTest } from '@main/db/testing/workspace-per-test'
import { DEFAULT_GRAPH_PREFERENCES } from '@shared/planning/graph-preferences'
import { beforeEach, expect, it } from 'vitest'
import { graphPreferencesIpcHandlers as api } from './graph-preferences'

workspacePerTest()
let projectId: number
beforeEach(() => {
  projectId = insertProject().id
})

// The second save must not reset showArrows from the first, and fields that neither save mentions
// come back as defaults.
it('keeps the defaults of every field that was never saved', () => {
  api.upsertGraphPreferences({ projectId, showArrows: true })
  api.upsertGraphPreferences({ projectId, nodeSize: 1000 })
  expect(api.getGraphPreferences(projectId)).toEqual({
    ...DEFAULT_GRAPH_PREFERENCES,
    projectId,
    showArrows: true,
    nodeSize: 1000,
  })
})

it('completes or drops what is malformed in the stored lists', () => {
  // This save puts a row in place; without one the UPDATE below would change nothing.
  api.upsertGraphPreferences({ projectId })
  const groups = [{ query: ' Tag: hero ', forces: { clusterRadius: '9' } }, { query: ':x' }, 7]
  const hostilities = [{ sourceGroupId: 'a' }, { sourceGroupId: 'a', targetGroupId: 'b' }]
  // Writing by SQL gets the malformed lists past the handler and into the table.
  getSqliteConnection()
    .prepare('UPDATE graph_preferences SET groups_json=?, group_hostilities_json=?, filters_json=?')
    .run(JSON.stringify(groups), JSON.stringify(hostilities), '{"types":[" City ",3,""]')
  // ' Tag: hero ' splits into tag and hero, and the radius '9' comes back as 150. ':x' becomes an
  // empty type matcher, and 7 becomes a new group with a generated id. The hostility without a
  // target is dropped.
  expect(api.getGraphPreferences(projectId)).toMatchObject({
    filters: DEFAULT_GRAPH_PREFERENCES.filters,
    groups: [
      { matcherKey: 'tag', matcherValue: 'hero', forces: { clusterRadius: 150 } },
      { matcherKey: 'type', matcherValue: '' },
      { name: 'New group', id: expect.stringMatching(/^group-/) },
    ],
    groupHostilities: [{ targetGroupId: 'b', strength: 1, distance: 220 }],
  })
})
