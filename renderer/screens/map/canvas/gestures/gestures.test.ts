// @vitest-environment happy-dom
import { mapIconCatalog } from '@pages/features/maps/sprites/sprite-catalog'
import { mapKeys } from '@pages/foundation/data/maps/map-keys'
import { noteKeys } from '@pages/foundation/data/notes/note-keys'
import { createQueryClient } from '@pages/foundation/data/query-client'
import { describe, expect, onTestFinished, test, vi } from 'vitest'
import { MapDocument } from '../../document/map-document'
import { Store } from '../../document/store'
import { SpritePictures } from '../../drawing/sprite-pictures'
import { listenForMapKeys } from '../../editing/map-keys'
import { sanitizeStampRecord } from '../../editing/stamp-clipboard'
import { INITIAL_TOOL_SETTINGS } from '../../editing/tool-settings'
import { initialToolState, type ToolState } from '../../editing/tool-state'
import { parseMapEditorState } from '../../state/parse-map-state'
import { NO_MARKS, type Surface } from '../surface'
import { handleLeftPress } from './left-press'
import { handleRightPress } from './right-press'

type Place = readonly [number, number]

/**
 * An id from the catalog, since a stamp with an unknown one is rejected.
 */
const iconId = mapIconCatalog[0]!.id
const points = (...places: Place[]) => places.map(([x, y]) => ({ x, y }))
const stamp = (id: string, x: number, y: number) => ({ id, iconId, x, y, scale: 1, rotation: 0 })

/** A map of 1600 × 1200 at zoom 1, on which an unloaded sprite is a square of 70. */
function editing(layers: object, tools: Partial<ToolState> = {}) {
  const client = createQueryClient()
  const state = parseMapEditorState(JSON.stringify({ version: 1, layers }))!
  const stored = { id: 1, project_id: 1, name: '', editor_state: null, image_url: null }
  const surface: Surface = {
    client,
    document: new MapDocument(stored, state, client),
    tools: new Store({ ...initialToolState(), ...tools }),
    settings: new Store({ ...INITIAL_TOOL_SETTINGS, selectedIconId: iconId as string | null }),
    viewport: new Store({ width: 1600, height: 1200 }),
    marks: new Store(NO_MARKS),
    sprites: new SpritePictures(),
    measurer: { font: '', measureText: () => ({ width: 10 }) },
    showDabs: vi.fn(),
    finishStroke: vi.fn(),
    onStampPlaced: vi.fn(),
  }
  // Both clean-ups keep tests apart: a pending save is dropped, and the key listener is removed,
  // which would otherwise still answer the keys of later tests.
  onTestFinished(() => surface.document.autosave.discard())
  onTestFinished(listenForMapKeys(surface))
  // The first place is the press, the others are moves, and the release comes at the last. With a
  // single place there is no move. Map, screen and client positions are the same numbers, which
  // fits a view at zoom 1 that is not panned. `endGesture` comes after the release, so that the
  // next press starts another undo step.
  const pressWith =
    (press: typeof handleLeftPress) =>
    (...places: Place[]) => {
      const path = points(...places).map(map => ({ map, screen: map, client: map, pressure: 1 }))
      const gesture = press(surface, path[0]!)
      for (const pointer of path.slice(1)) gesture?.move?.(pointer)
      gesture?.release?.(path.at(-1)!)
      surface.document.endGesture()
    }
  return {
    ...surface,
    left: pressWith(handleLeftPress),
    right: pressWith(handleRightPress),
    // A function, so that each call reads the layers as they are after the latest edit.
    layers: () => surface.document.map.layers,
  }
}

describe('stamps', () => {
  test('are sprayed 96 apart, as one undo step', async () => {
    const map = editing({}, { selectedTool: 'icon' })
    // 195 is 95 from the first stamp, which is too near; 196 is 96 away and gets one; 250 is just
    // 54 further on.
    map.left([100, 50], [195, 50], [196, 50], [250, 50])
    expect(map.layers().icons.map(({ x }) => x)).toEqual([100, 196])
    await map.document.undo()
    expect(map.layers().icons).toEqual([])
  })

  test('are moved, scaled and turned by their handles', () => {
    const map = editing({ icons: [stamp('a', 100, 100)] })
    // The stamp reaches 35 to each side. The first drag moves it by 200 both ways, to (300, 300),
    // and selects it. Its corner is then at (335, 335); pulled to (370, 370), it is 70 from the
    // centre instead of 35, hence scale 2. The top edge is now at 230, and the rotation handle is
    // grabbed 24 above it. Dragging that straight to the right of the centre makes a quarter turn.
    map.left([110, 100], [310, 300])
    map.left([335, 335], [370, 370])
    map.left([300, 206], [400, 300])
    expect(map.layers().icons).toMatchObject([{ x: 300, y: 300, scale: 2, rotation: Math.PI / 2 }])
  })

  test('are selected by a marquee, edges included, and moved together', () => {
    const map = editing({
      icons: [stamp('a', 200, 200), stamp('b', 400, 200), stamp('c', 401, 50)],
    })
    // The marquee ends exactly on the centre of b, which counts as inside; c lies one pixel
    // beyond. Pressing a then moves a and b by 10.
    map.left([0, 0], [400, 200])
    map.left([200, 200], [210, 200])
    expect(map.layers().icons.map(({ x }) => x)).toEqual([210, 410, 401])
  })

  test('are erased along a quick stroke, which spares the roads', () => {
    const paths = [{ points: points([100, 0], [100, 200]) }]
    const icons = [stamp('a', 300, 100), stamp('b', 300, 200)]
    const map = editing({ icons, paths }, { selectedTool: 'eraser' })
    // A single move of 600 pixels, with no pointer position near the stamp at 300, so the line
    // between the positions has to be tested. It also crosses the road at (100, 100). The stamp b
    // lies 100 below the stroke and stays.
    map.left([0, 100], [600, 100])
    expect([map.layers().icons.length, map.layers().paths.length]).toEqual([1, 1])
  })
})

test('the brush paints nothing while the land is loading', () => {
  const map = editing({}, { selectedTool: 'brush' })
  map.settings.set({ landFill: '#00ff00' })
  map.left([100, 100], [200, 100])
  expect(map.finishStroke).not.toHaveBeenCalled()
})

describe('nodes', () => {
  const paths = [
    { id: 'a', points: points([100, 100], [200, 100], [300, 100]) },
    { id: 'b', points: points([500, 500], [600, 500]) },
  ]

  test("only a road's end snaps to another road", () => {
    const map = editing({ paths })
    // The end is dropped about 18 from (500, 500) and snaps to it. The middle node is dropped
    // nearer to a node, about 14 from (600, 500), yet stays where it was released.
    map.left([300, 100], [485, 490])
    map.left([200, 100], [590, 490])
    expect(map.layers().paths[0]!.points).toEqual(points([100, 100], [590, 490], [500, 500]))
  })

  test('a right click inserts or removes one, but leaves a road two', () => {
    const map = editing({ paths })
    // The first click is 2 below the line and puts a node at the pointer, between 200 and 300. The
    // second removes the node at 200. The third hits an end of the road b, which has just two
    // nodes and keeps them.
    map.right([250, 102])
    map.right([200, 100])
    map.right([500, 500])
    expect(map.layers().paths.map(path => path.points)).toEqual([
      points([100, 100], [250, 102], [300, 100]),
      paths[1]!.points,
    ])
  })

  test("a right drag on a region's edge inserts one and moves it, in one step", async () => {
    const regions = [{ points: points([100, 100], [300, 100], [300, 300]) }]
    const map = editing({ regions }, { activeMapLayer: 'regions', regionNodeEditing: true })
    // The press is 2 below the top edge, so the new node becomes index 1 and then follows the
    // pointer to y 20. One undo takes back both the insertion and the move.
    map.right([200, 102], [200, 20])
    expect(map.layers().regions[0]!.points[1]).toEqual({ x: 200, y: 20 })
    await map.document.undo()
    expect(map.layers().regions).toMatchObject(regions)
  })
})

test.each([
  [9, true],
  [10, false],
])('a press on a pin that moves by %d is a tap: %s', (moved, isTap) => {
  const map = editing({})
  const pin = { id: 1, map_id: 1, pin_type: 'note', ref_id: 1, x: '0.5', y: '0.5', label: null }
  map.client.setQueryData(mapKeys.mapPins(1), [pin])
  map.client.setQueryData(noteKeys.notes('project', 1), [{ id: 1, content: 'Whose boats?' }])
  // The pin at half of 1600 × 1200 is at (800, 600). A move of 9 is still within `CLICK_REACH`; at
  // 10 the map pans, by the whole distance from the press and not just by what exceeds the reach.
  map.left([800, 600], [800 + moved, 600])
  expect(map.tools.get().pinPreview !== null).toBe(isTap)
  expect(map.document.map.view.panX).toBe(isTap ? 0 : moved)
})

describe('keys', () => {
  // The event bubbles from its target, so a listener further up receives it and can tell a text
  // field from the page.
  const press = (init: KeyboardEventInit, target: Element = document.body) =>
    target.dispatchEvent(new KeyboardEvent('keydown', { bubbles: true, cancelable: true, ...init }))

  // The tool is `stampSelect` at the start, so the second and third rows show a key that changes
  // nothing: one is pressed with Ctrl, the other on a layer where it does not choose the brush.
  test.each([
    ['art', { key: 'B', shiftKey: true }, 'brush'],
    ['art', { key: 'b', ctrlKey: true }, 'stampSelect'],
    ['regions', { key: 'b' }, 'stampSelect'],
    ['regions', { key: 'Escape' }, 'pan'],
  ] as const)('on the layer %s, %o leaves the tool %s', (activeMapLayer, key, tool) => {
    const map = editing({}, { activeMapLayer })
    press(key)
    expect(map.tools.get().selectedTool).toBe(tool)
  })

  test('the map can be moved while a region is being outlined', () => {
    const map = editing({}, { activeMapLayer: 'regions', selectedTool: 'region' })
    // The drag between the two keys adds no point, and changing the tool twice keeps the first
    // one.
    map.left([100, 100])
    press({ key: 'h' })
    map.left([500, 100], [300, 100])
    press({ key: 'g' })
    map.left([300, 300])
    expect(map.tools.get().regionDraftPoints).toEqual(points([100, 100], [300, 300]))
  })

  test('a text field keeps Delete', () => {
    const map = editing({ icons: [stamp('a', 9, 9)] }, { selectedStampIds: ['a'] })
    press({ key: 'Delete' }, document.body.appendChild(document.createElement('textarea')))
    expect(map.layers().icons).toHaveLength(1)
    press({ key: 'Delete' })
    expect(map.layers().icons).toHaveLength(0)
  })

  test('each paste lands further on, but never off the map', () => {
    const map = editing({ icons: [stamp('a', 1570, 0)] }, { selectedStampIds: ['a'] })
    // One copy and two pastes, each 24 further right and down. The second would be at x 1618 and
    // is held at the map's edge, 1600.
    for (const key of 'cvv') press({ key, ctrlKey: true })
    expect(map.layers().icons.slice(1)).toMatchObject(points([1594, 24], [1600, 48]))
  })

  // Each row spoils one field of a stamp that is otherwise valid.
  test.each([{ scale: 0 }, { x: '1' }, { iconId: 'unknown' }])(
    'a stamp with %o is not pasted',
    bad => expect(sanitizeStampRecord({ ...stamp('a', 1, 1), ...bad })).toBeNull(),
  )
})
