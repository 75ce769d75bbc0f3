/*
 * Tests the label handlers against a database: naming, scopes, ordering, assignment to entities
 * and usage counts. Every test gets a project and one segment, and the helpers assign labels to
 * that segment unless told otherwise. Some tests write by SQL to reach states that the handlers
 * refuse to produce.
 */
import { getSqliteConnection } from '@main/db/database'
import { insertProject, insertSegment } from '@main/db/testing/rows'
import { workspacePerTest } from '@main/db/testing/workspace-per-test'
import { beforeEach, expect, it } from 'vitest'
import { labelIpcHandlers as api } from './label'

workspacePerTest()
let projectId: number
let segment: { entityType: string; entityId: number }
beforeEach(() => {
  projectId = insertProject().id
  segment = { entityType: 'segment', entityId: insertSegment(projectId).id }
})

const create = (name: string, scope?: string) => api.createLabel({ projectId, name, scope }).id
const add = (labelId: number, entity = segment) => api.addEntityLabel({ ...entity, labelId })
/**
 * Gives the names in the order the handler returns them, which the ordering tests rely on.
 */
const carried = ({ entityType, entityId } = segment) =>
  api.getEntityLabels(entityType, entityId).map(({ label }) => label.name)

it('normalises name, colour and scopes, and refuses a name that a live label has', () => {
  // Spaces are trimmed and the colour is lowercased. Of the four scopes, the unknown moon and the
  // second segment are dropped.
  const label = api.createLabel({
    projectId,
    name: ' Draft ',
    color: ' #AABBCC ',
    scope: ' segment, concept ,moon,segment',
  })
  expect(label).toMatchObject({ name: 'Draft', color: '#aabbcc', scope: 'segment,concept' })
  // The comparison ignores case, so 'draft' clashes with 'Draft'.
  for (const name of ['Draft', 'draft'])
    expect(() => create(name)).toThrow('A tag with this name already exists.')
  expect(() => api.updateLabel(create('Sketch'), { name: 'draft' })).toThrow('already exists')
  // A label does not clash with itself, so changing the case of its own name is allowed.
  expect(api.updateLabel(label.id, { name: 'DRAFT' })).toMatchObject({ label: { name: 'DRAFT' } })
  api.deleteLabel(label.id)
  // Deleting the label has freed its name. Asking for 'unscoped' overrides the note scope given
  // beside it.
  expect(api.createLabel({ projectId, name: 'Draft', scopes: ['note', 'unscoped'] })).toMatchObject(
    {
      scopes: ['unscoped'],
      color: '#6b7280',
      position: 2,
    },
  )
})

// A free name is used as it is. Otherwise the number is one above the highest taken, not the first
// gap: act and act 3 give Act 4. 'Act 7 final' counts as 7, while 'Actor 9' does not count.
it.each([
  [['Act 3'], 'Act'],
  [['Act', 'Act 1'], 'Act 2'],
  [['Act', 'Act 7 final', 'Actor 9'], 'Act 8'],
  [['act', 'act 3'], 'Act 4'],
])('with %j taken, the next free name is %s', (taken, name) => {
  for (const each of taken) create(each)
  expect(api.createLabel({ projectId, name: 'Act', ensureUniqueName: true }).name).toBe(name)
})

it('leaves no label behind when its scopes cannot be written', () => {
  // The trigger makes the second write fail, so the label row written along with it must be undone
  // too.
  getSqliteConnection().exec(`CREATE TRIGGER refuse BEFORE INSERT ON label_scopes_junction
    BEGIN SELECT RAISE(ABORT, 'refused'); END`)
  expect(() => create('Draft', 'note')).toThrow()
  expect(api.getProjectLabels(projectId)).toEqual([])
})

// Unscoped labels fit everywhere and appear under a segment filter as well. A list containing
// 'unscoped', or an empty one, narrows the result to them.
it.each([
  [undefined, ['Any', 'Scene', 'Memo']],
  ['segment', ['Any', 'Scene']],
  [['segment', 'unscoped'], ['Any']],
  [[], ['Any']],
])('the scope filter %j lists %j', (filter, names) => {
  create('Any')
  create('Scene', 'segment')
  create('Memo', 'note')
  expect(api.getProjectLabels(projectId, filter).map(({ name }) => name)).toEqual(names)
})

it('orders the labels of an entity by hand, by insertion and by the project order', () => {
  const [a, b, c] = [create('A'), create('B'), create('C')]
  add(a)
  add(c)
  // The unknown 99 is ignored, and C moves ahead of A, which was not listed.
  api.reorderEntityLabels({ ...segment, labelIds: [99, c] })
  add(b)
  expect(carried()).toEqual(['C', 'B', 'A'])
  // An id may be given as a string. The new project order replaces the segment's manual one: C, A,
  // then the unlisted B.
  api.reorderProjectLabels({ projectId, labelIds: [String(c), a] })
  expect(carried()).toEqual(['C', 'A', 'B'])
  api.deleteLabel(a)
  expect(carried()).toEqual(['C', 'B'])
  // A deleted label counts as outside the project when reordering, and it cannot be assigned
  // again.
  expect(() => api.reorderProjectLabels({ projectId, labelIds: [a] })).toThrow('outside project')
  expect(() => add(a)).toThrow('Tag not found or deleted')
})

it('keeps one kanban label on a card, and any number on a folder', () => {
  const folder = { entityType: 'folder', entityId: 1 }
  // On the segment the second kanban label replaces the first, while the folder keeps both.
  for (const id of [create('Todo', 'kanban'), create('Done', 'kanban')]) {
    add(id)
    add(id, folder)
  }
  expect([carried(), carried(folder)]).toEqual([['Done'], ['Todo', 'Done']])
})

it('removes assignments on types that carry no labels only when forced', () => {
  const id = create('Old')
  add(id)
  expect(() => add(id, { entityType: 'map', entityId: 4 })).toThrow('entity type "map"')
  // The handler has just refused a map, so the assignment is inserted by SQL.
  getSqliteConnection().exec(
    `INSERT INTO entity_labels_junction (entity_type, entity_id, label_id) VALUES ('map', 4, ${id})`,
  )
  const update = { name: 'New', scopes: ['note'] }
  // Without force the update reports the map assignment and changes nothing, not even the name.
  // The segment is no conflict although the new scope is note.
  expect(api.updateLabel(id, update)).toMatchObject({
    ok: false,
    conflicts: [{ entityTypeLabel: 'map', count: 1, sampleNames: ['Entity #4'] }],
  })
  expect(carried()).toEqual(['Old'])
  api.updateLabel(id, { ...update, forceResolveConflicts: true })
  expect(carried()).toEqual(['New'])
  // One use is left: forcing removed the map's assignment and kept the segment's.
  expect(api.getProjectLabelUsage(projectId)).toEqual([{ label_id: id, usage_count: 1 }])
})

it('is used by nothing that lies in the trash', () => {
  const id = create('Old')
  // The label goes on a live segment and a deleted one, and just the live one is counted.
  for (const deleted_at of [null, new Date()]) {
    add(id, { entityType: 'segment', entityId: insertSegment(projectId, { deleted_at }).id })
  }
  expect(api.getProjectLabelUsage(projectId)).toEqual([{ label_id: id, usage_count: 1 }])
})
