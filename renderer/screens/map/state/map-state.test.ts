/*
 * Checks how stored maps are read and how edits change them. Whole-map cases go in as JSON text
 * through `parseMapEditorState`, while elements, pin styles and layer order are tested by calling
 * their own functions with plain objects. Many inputs are damaged or out of range, so the expected
 * values spell out what is converted, clamped, replaced by a default or dropped.
 */
import { describe, expect, test } from 'vitest'
import { defaultMapState } from './defaults'
import { reorderLayerItem } from './layer-edits'
import { parseMapEditorState } from './parse-map-state'
import { normalizeMapPinStyles, setPinDisplayOverride } from './pin-styles'
import { normalizeMapPath, normalizeMapStamp, normalizeMapTextLabel } from './read-elements'
import { applyRegionPatch, createRegionRecord, normalizeMapRegion } from './regions'

/**
 * The `!` holds because version 1 is filled in first; a `version` among the `fields` would
 * override it.
 */
const parse = (fields: object) => parseMapEditorState(JSON.stringify({ version: 1, ...fields }))!
const placed = { id: 'a', x: 1, y: 2, scale: 1, rotation: 0 }
const triangle = [
  { x: 0, y: 0 },
  { x: 9, y: 0 },
  { x: 9, y: 9 },
]

describe('stored text', () => {
  // The version check is strict: the text "1" fails just as 2 does, and so does JSON that is cut
  // off.
  test.each(['null', '[]', '{}', '{"version":1', '{"version":"1"}', '{"version":2}'])(
    '%s is unreadable, not a blank map',
    text => expect(parseMapEditorState(text)).toBeNull(),
  )

  test('missing text is a blank map, which reads back as it was written', () => {
    // Comparing texts instead of objects also pins the order of the fields, so the parser has to
    // build them in the order of the defaults.
    const text = JSON.stringify(defaultMapState())
    expect(JSON.stringify(parseMapEditorState(null))).toBe(text)
    expect(JSON.stringify(parseMapEditorState(text))).toBe(text)
  })

  test('a malformed element is dropped on its own, and paths of unknown kinds stay', () => {
    // The 7 has no fields at all and the rotation 'up' is not a number, so only the middle stamp
    // survives.
    const icons = [7, { ...placed, iconId: 'tower' }, { ...placed, iconId: 'x', rotation: 'up' }]
    const { layers } = parse({ layers: { icons, paths: [{ kind: 'river', points: triangle }] } })
    expect(layers.icons).toEqual([{ ...placed, iconId: 'tower' }])
    expect(layers.paths).toMatchObject([{ kind: 'river', width: 2 }])
  })

  // A ring count of 0 counts as unset and gives the default 3, while a spacing of 0.5 is raised to
  // 1. Then 9 and 20 fall to the upper limits 6 and 12, and 2.6 is rounded to 3.
  test.each([
    [{ ringCount: 0, ringSpacing: 0.5 }, [3, 1]],
    [{ ringCount: 9, ringSpacing: 20 }, [6, 12]],
    [{ ringCount: 2.6, ringSpacing: '2.5' }, [3, 2.5]],
  ])('the coastline %o', (coastline, expected) => {
    const { ringCount, ringSpacing } = parse({ style: { coastline } }).style.coastline
    expect([ringCount, ringSpacing]).toEqual(expected)
  })
})

describe('elements', () => {
  test('a stamp converts numbers and leaves out what it cannot read', () => {
    const stored = {
      ...placed,
      iconId: 'i',
      x: '12',
      y: null,
      flipX: 'yes',
      tintHexes: { red: 'x' },
    }
    // `toStrictEqual` also fails on keys that hold undefined, so `flipX` and `tintHexes` have to
    // be absent. The null `y` becomes 0.
    expect(normalizeMapStamp(stored)).toStrictEqual({ ...placed, iconId: 'i', x: 12, y: 0 })
  })

  test('a label is held to its ranges', () => {
    // A single curve point is too few for a curve, so the default arch from -80 to 80 takes its
    // place.
    const stored = { ...placed, scale: 0, fontSize: 300, letterSpacing: -10, curve: [placed] }
    expect(normalizeMapTextLabel(stored)).toMatchObject({
      scale: 0.05,
      fontSize: 240,
      letterSpacing: -8,
      align: 'center',
      curve: [{ x: -80 }, { y: -12 }, { x: 80 }],
    })
  })

  test('path points are not converted from text', () => {
    // Only `placed` passes as a point, and one point is not a path.
    expect(normalizeMapPath({ points: [{ x: '1', y: 1 }, placed] })).toBeNull()
  })

  test("a region's colour gives its alpha to the opacity", () => {
    // The short form '#abc8' expands to '#aabbcc88', and 0x88 is 136. `labelX` without `labelY` is
    // not an anchor, so it goes too.
    const region = normalizeMapRegion({ points: triangle, colorHex: '#abc8', labelX: 4 })!
    expect(region).toMatchObject({ colorHex: '#aabbcc', opacity: 136 / 255 })
    expect(region).not.toHaveProperty('labelX')
    expect(applyRegionPatch(region, { colorHex: '#11223380' }).opacity).toBe(128 / 255)
    expect(applyRegionPatch(region, { colorHex: 'mauve' })).toEqual(region)
  })

  test('a new region is labelled at the mean of its points, until its concept is cleared', () => {
    const region = createRegionRecord(triangle, '#D64545', 4, 'Marsh')
    // The mean of the triangle is (0 + 9 + 9) / 3 = 6 across and (0 + 0 + 9) / 3 = 3 down.
    expect(region).toMatchObject({ labelX: 6, labelY: 3, strokeColorHex: '#d64545' })
    const cleared = applyRegionPatch(region, { conceptId: undefined, label: undefined })
    expect(Object.keys(cleared)).not.toContain('conceptId')
  })
})

test('pin styles are cleaned, and an empty one is removed', () => {
  // Key 12.4 is rounded to 12 and key 0 is not a valid id. Entry 5 has nothing to keep unless it
  // is read as a legacy record.
  const stored = { 12.4: { colorHex: '#FFF' }, 0: { colorHex: '#fff' }, 5: { showTypeIcon: false } }
  expect(normalizeMapPinStyles(stored)).toEqual({ 12: { colorHex: '#ffffff' } })
  expect(normalizeMapPinStyles(stored, true)[5]?.style).toBe('solid-pill')

  const note = { pin_type: 'note', ref_id: 3 } as const
  const styled = setPinDisplayOverride(defaultMapState(), note, { borderWidth: 12 })
  expect(styled.display.notes).toEqual({ 3: { borderWidth: 8 } })
  expect(setPinDisplayOverride(styled, note, { borderWidth: undefined }).display.notes).toEqual({})
})

test.each([
  ['a', 'bringForward', 'bac'],
  ['a', 'bringToFront', 'bca'],
  ['c', 'sendBackward', 'acb'],
  ['c', 'sendToBack', 'cab'],
  ['c', 'bringForward', undefined],
  ['x', 'bringToFront', undefined],
] as const)('reordering %s by %s gives %s', (id, action, order) => {
  // The last element is drawn on top, so moving forward means moving towards the end. A move that
  // is impossible gives undefined, not an unchanged copy.
  const elements = [...'abc'].map(id => ({ id }))
  const reordered = reorderLayerItem(elements, id, action)
  expect(reordered?.map(each => each.id).join('')).toBe(order)
})
