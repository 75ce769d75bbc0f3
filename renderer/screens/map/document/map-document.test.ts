// @vitest-environment happy-dom
import { createQueryClient } from '@pages/foundation/data/query-client'
import { holdEditorSaves } from '@pages/foundation/saves/save-hold'
import { LONGEST_UNSAVED_MS } from '@pages/foundation/saves/save-timer'
import { waitForEditorSaves } from '@pages/foundation/saves/wait-for-saves'
import type { MapPin } from '@shared/maps/map-pin'
import { afterEach, beforeEach, describe, expect, onTestFinished, test, vi } from 'vitest'
import { addElement, patchElements } from '../state/layer-edits'
import { openMapDocument } from './open-documents'

/**
 * Opening an id again can return the document already open for it, so each test takes a fresh id
 * to start with its own.
 */
let lastId = 0
/**
 * Stands for the pins in the database. Tests assign it directly, and reconciling replaces it with
 * the targets.
 */
let pins: readonly MapPin[]
const api = {
  storeMapText: vi.fn(),
  getMapPins: async () => pins,
  reconcileMapPins: vi.fn(async (_: number, targets: readonly MapPin[]) => (pins = targets)),
  // Concept 1 is the only one that exists; pins that refer to 8 or 9 therefore count as pins on
  // trashed concepts.
  getConceptsByProject: async () => [{ concepts: { id: 1 } }],
  getNotesByProject: async () => [],
  getDeletedItems: async () => [],
}

/**
 * A save may send something other than text for a piece. Such an attempt is answered with null and
 * is not counted by `saves`.
 */
const isWhole = (pieces: unknown[]) => pieces.every(piece => typeof piece === 'string')

beforeEach(() => {
  vi.useFakeTimers()
  vi.spyOn(console, 'error').mockImplementation(() => {})
  pins = []
  // Knows no earlier pieces, and so gets every text whole in the end.
  api.storeMapText
    .mockReset()
    .mockImplementation(async (_, pieces) => (isWhole(pieces) ? {} : null))
  api.reconcileMapPins.mockClear()
  Object.assign(window, { api })
})
afterEach(() => vi.useRealTimers())

function open(id = ++lastId) {
  const map = { id, project_id: 1, name: 'Coast', editor_state: null, image_url: null }
  const opened = openMapDocument(map, createQueryClient())!
  // The save registry outlives a test, so a pending or failing save is dropped here before it can
  // run in the next one.
  onTestFinished(() => opened.document.autosave.discard())
  return opened
}

const stamp = (id: string) =>
  addElement('icons', { id, iconId: 'tower', x: 0, y: 0, scale: 1, rotation: 0 })
const pin = (id: number, ref_id = 1) =>
  ({ id, map_id: 1, pin_type: 'concept', ref_id, x: '0', y: '0', label: null }) as const
const pass = (ms: number) => vi.advanceTimersByTimeAsync(ms)

/** Each save as its map's id and the ids of its stamps. */
const saves = () =>
  api.storeMapText.mock.calls
    .filter(([, pieces]) => isWhole(pieces))
    .map(([id, pieces]) => {
      const stamps: { id: string }[] = JSON.parse(pieces.join('')).layers.icons
      return [id, stamps.map(each => each.id).join('')]
    })

describe('saving', () => {
  test('edits are saved once after a pause, a view later, and a fit not at all', async () => {
    const { document } = open()
    document.fitView({ zoom: 2, panX: 0, panY: 0 })
    await pass(5000)
    document.setPreferences({ view: { zoom: 3, panX: 0, panY: 0 } })
    await pass(1000)
    for (const id of 'abc') {
      document.edit(stamp(id))
      // Shorter than the 500 ms pause after an edit, so each stamp restarts the wait. After the
      // third, 2200 ms have passed since the view changed, beyond its own 2000 ms pause, and still
      // nothing is saved.
      await pass(400)
    }
    expect(saves()).toEqual([])
    // Completes the 500 ms since the last edit. The flush then waits for the save and must not add
    // a second one.
    await pass(100)
    await document.autosave.flush()
    expect(saves()).toEqual([[document.id, 'abc']])
  })

  test('drawing without a pause is saved all the same', async () => {
    const { document } = open()
    // Edits 400 ms apart never leave the 500 ms pause, so only the limit on unsaved time can cause
    // this save.
    for (let drawn = 0; drawn <= LONGEST_UNSAVED_MS; drawn += 400) {
      document.edit(stamp('a'))
      await pass(400)
    }
    expect(saves()).toHaveLength(1)
  })

  test('an edit made during a slow save is saved after it, into its own map', async () => {
    const first = open()
    // Only the first save is slow: it starts at 500 ms and ends at 3500. The other map saves at
    // 1000 without waiting for it, and the first map's second save follows at 3500, which gives
    // the order expected below.
    api.storeMapText.mockImplementationOnce(() => new Promise(done => setTimeout(done, 3000, {})))
    first.document.edit(stamp('a'))
    await pass(500)
    first.document.edit(stamp('b'))
    first.release()
    const second = open()
    second.document.edit(stamp('z'))
    await pass(3000)
    const [one, two] = [first.document.id, second.document.id]
    expect(saves()).toEqual([
      [one, 'a'],
      [two, 'z'],
      [one, 'ab'],
    ])
  })

  test('a map whose save failed keeps its edits beyond its screen, and closing says so', async () => {
    const { document, release } = open()
    api.storeMapText.mockRejectedValue(new Error('disk full'))
    document.edit(stamp('a'))
    release()
    expect(await waitForEditorSaves()).toBe('failed')
    // The same object, not a reload: its unsaved stamp would otherwise be lost.
    expect(open(document.id).document).toBe(document)

    api.storeMapText.mockClear().mockResolvedValue({})
    // No edit or flush happens here, so the save that arrives comes from the registry's own retry.
    await pass(60_000)
    expect(saves()).toEqual([[document.id, 'a']])
  })

  test('the save of a deleted map is dropped', async () => {
    // The wording matters: the error has to be recognised as "not found", which makes the autosave
    // discard the change instead of failing.
    api.storeMapText.mockRejectedValue(new Error('Map with id 9 not found'))
    open().document.edit(stamp('a'))
    expect(await waitForEditorSaves()).toBe('saved')
  })

  test('nothing is saved while the database is being replaced', async () => {
    const { document } = open()
    const release = holdEditorSaves()
    document.edit(stamp('a'))
    await pass(1000)
    expect(saves()).toEqual([])
    release(true)
    await pass(0)
    expect(saves()).toHaveLength(1)
  })
})

describe('undo', () => {
  test('a gesture is one step, or none if it ends where it began; the view stays', async () => {
    const { document } = open()
    const dragThrough = (...places: number[]) => {
      for (const x of places) document.edit(patchElements('icons', ['a'], { x }), 'drag')
      document.endGesture()
    }
    document.edit(stamp('a'))
    dragThrough(1, 2, 3)
    // Goes from 3 to 4 and back to 3, so it must add no step. The single undo below then reverts
    // the first drag, from 3 to 0; an empty step would have left x at 3.
    dragThrough(4, 3)
    document.setPreferences({ view: { zoom: 3, panX: 0, panY: 0 } })
    await document.undo()
    expect(document.map).toMatchObject({ view: { zoom: 3 }, layers: { icons: [{ x: 0 }] } })
    expect(document.get().canRedo).toBe(true)
    document.edit(stamp('b'))
    expect(document.get().canRedo).toBe(false)
  })

  test('undoing a drawing step never touches the pins', async () => {
    const { document } = open()
    document.edit(stamp('a'))
    // Changed without going through the document, so an undo that restored pins along with the
    // drawing would show up as a call to reconcile.
    pins = [pin(1)]
    await document.undo()
    await document.redo()
    expect(api.reconcileMapPins).not.toHaveBeenCalled()
  })

  test('an undo while a pin is on its way takes back that pin alone', async () => {
    const { document } = open()
    pins = [pin(1)]
    await document.changePins(async () => (pins = [...pins, pin(2)]))
    // Not awaited on purpose: the undo is requested while pin 3 is still being added, and must
    // wait for it and then remove it, leaving pin 2.
    void document.changePins(async () => (pins = [...pins, pin(3)]))
    await document.undo()
    expect(pins).toEqual([pin(1), pin(2)])
  })

  test('a pin on a trashed concept is kept, but not made again', async () => {
    const { document } = open()
    pins = [pin(1, 1), pin(2, 8), pin(3, 9)]
    // Removes pins 1 and 3. Undo brings back pin 1, whose concept exists, leaves pin 2 in place
    // although concept 8 is gone, and does not recreate pin 3 on concept 9.
    await document.changePins(async () => (pins = [pin(2, 8)]))
    await document.undo()
    expect(pins).toEqual([pin(1, 1), pin(2, 8)])
  })
})
