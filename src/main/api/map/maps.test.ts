import { createNote, linkNoteToEntity } from '@main/api/note/change-notes'
import { getDb } from '@main/db/database'
import { insertConcept, insertImage, insertProject, insertSegment } from '@main/db/testing/rows'
import { workspacePerTest } from '@main/db/testing/workspace-per-test'
import { conceptsTable } from '@shared/db/schemas/concept'
import { notesTable } from '@shared/db/schemas/note'
import { projectsTable } from '@shared/db/schemas/project'
import { expect, test } from 'vitest'
import { createMapPin, deleteMapPin, getMapPins, updateMapPin } from './map-pins'
import { createMap, deleteMap, getMapById, getMaps, updateMap } from './maps'
import { reconcileMapPins } from './reconcile-map-pins'
import { storeMapText } from './store-map-text'

workspacePerTest()

const LONG_AGO = new Date(1_000_000)

function world() {
  const project_id = insertProject().id
  const map_id = createMap({ project_id, name: 'Coast' }).id
  const place = { pin_type: 'concept', ref_id: insertConcept(project_id).id, y: '0.5' } as const
  const pin = (x: string) => createMapPin({ ...place, map_id, x })
  return { project_id, map_id, place, pin }
}

function projectsTouchedBy(change: () => unknown) {
  getDb().update(projectsTable).set({ updated_at: LONG_AGO }).run()
  change()
  const projects = getDb().select().from(projectsTable).all()
  return projects.filter(({ updated_at }) => updated_at > LONG_AGO).map(({ id }) => id)
}

test('a map takes only live images of its own project', () => {
  const { project_id, map_id } = world()
  const foreign = insertImage(insertProject().id)
  const deleted = insertImage(project_id, { deleted_at: new Date() })
  const refusal = 'Image not found in map project'
  expect(() => createMap({ project_id, name: 'Two', image_id: foreign.id })).toThrow(refusal)
  expect(() => updateMap(map_id, { image_id: deleted.id })).toThrow(refusal)
  expect(getMaps(project_id)).toEqual([{ id: map_id, project_id, name: 'Coast' }])

  updateMap(map_id, { image_id: insertImage(project_id).id, editor_state: 'drawing' })
  updateMap(map_id, { name: 'Shore' })
  expect(getMapById(map_id)).toMatchObject({
    name: 'Shore',
    editor_state: 'drawing',
    image_file_name: 'map.png',
  })
})

test('a text is stored from new pieces and from those of the save before, or not at all', () => {
  const { map_id, project_id } = world()
  const stored = () => getMapById(map_id).editor_state
  expect(storeMapText(map_id, ['north ', 'and ', 'south'], 15)).toMatchObject({ id: map_id })
  storeMapText(map_id, [2, ' ', 1, 'east'], 14)
  expect(stored()).toBe('south and east')
  expect(storeMapText(map_id, [9, 'west'], 8)).toBeNull()

  storeMapText(createMap({ project_id, name: 'Other' }).id, ['another map'], 11)
  expect(storeMapText(map_id, [0, 'west'], 9)).toBeNull()
  expect(stored()).toBe('south and east')
})

test('deleting a map takes its pins, and later writes find no map', () => {
  const { map_id, pin } = world()
  const { id } = pin('0.1')
  deleteMap(map_id)
  expect(getMapPins(map_id)).toEqual([])
  expect(() => updateMap(map_id, { name: 'Late' })).toThrow(`Map with id ${map_id} not found`)
  expect(projectsTouchedBy(() => deleteMapPin(id))).toEqual([])
})

test.each(['1.01', '-0.1', 'north', ''])('refuses the coordinate "%s"', x => {
  expect(() => world().pin(x)).toThrow('Invalid x coordinate. Expected normalized 0..1')
})

test("a pin moves to another project's map only with a target there, and touches both", () => {
  const [here, there] = [world(), world()]
  const move = { id: here.pin('1').id, map_id: there.map_id }
  expect(() => updateMapPin(move)).toThrow(`Concept ${here.place.ref_id} not found in map project`)
  const touched = projectsTouchedBy(() => updateMapPin({ ...move, ref_id: there.place.ref_id }))
  expect(touched).toEqual([here.project_id, there.project_id])
})

test('reconciling matches by id, then by placement, and deletes the rest', () => {
  const { map_id, place, pin } = world()
  const [moved, , twin] = [pin('0.1'), pin('0.2'), pin('0.2'), pin('0.5')]
  const pins = reconcileMapPins(map_id, [
    { ...place, id: 999, x: '0.2' },
    { ...place, id: moved.id, x: '0.9' },
    { ...place, x: '0.50' },
  ])
  expect(pins.map(({ id, x }) => [id, x])).toEqual([
    [moved.id, '0.9'],
    [twin.id, '0.2'],
    [twin.id + 2, '0.50'],
  ])
  expect(projectsTouchedBy(() => reconcileMapPins(map_id, pins))).toEqual([])
})

test('a pin on a trashed concept can move, and does not block reconciling; a new one changes nothing', () => {
  const { project_id, map_id, place, pin } = world()
  const [kept] = [pin('0.1'), pin('0.2')]
  const unpinned = insertConcept(project_id).id
  getDb().update(conceptsTable).set({ deleted_at: new Date() }).run()
  expect(reconcileMapPins(map_id, [kept])).toEqual([kept])
  expect(() => reconcileMapPins(map_id, [{ ...place, ref_id: unpinned, x: '0' }])).toThrow(
    `Concept ${unpinned} not found in map project`,
  )
  expect(getMapPins(map_id)).toEqual([kept])
  expect(updateMapPin({ id: kept.id, x: '0.3' }).x).toBe('0.3')
})

test('a note that only its pin showed goes to the trash with it, and comes back by undo', () => {
  const { project_id, map_id, place } = world()
  const [only, other] = [1, 2].map(() => createNote(project_id, null).id)
  linkNoteToEntity(other!, 'segment', insertSegment(project_id).id)
  const pins = [only!, other!].map(ref_id =>
    createMapPin({ ...place, map_id, pin_type: 'note', ref_id, x: '0.1' }),
  )
  const inTrash = () =>
    getDb()
      .select()
      .from(notesTable)
      .all()
      .map(({ deleted_at }) => deleted_at !== null)
  expect(pins.map(({ id }) => deleteMapPin(id))).toEqual([1, 0])
  expect(inTrash()).toEqual([true, false])
  reconcileMapPins(map_id, pins)
  expect(inTrash()).toEqual([false, false])
  reconcileMapPins(map_id, [])
  expect(inTrash()).toEqual([true, false])
})
