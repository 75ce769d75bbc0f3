/*
 * Checks how a change to a document's background is mended. The table runs without an earlier
 * colour or opacity and the last test with both, because the opacity that is filled in depends on
 * them.
 */
import { expect, it } from 'vitest'
import { normalizeEditorAppearancePatch } from './editor-appearance'

it.each([
  [
    { editor_background_color: '#abc' },
    { editor_background_color: '#AABBCC', editor_background_opacity: 0.25 },
  ],
  [
    { editor_background_color: 'red', editor_background_opacity: 1 },
    { editor_background_color: null, editor_background_opacity: null },
  ],
  [{ editor_background_opacity: 1.7 }, { editor_background_opacity: 1 }],
  [{ editor_background_opacity: null }, { editor_background_opacity: null }],
  [
    { editor_background_image_id: 2.5, editor_background_image_size: 'huge' },
    { editor_background_image_id: null, editor_background_image_size: 'cover' },
  ],
  [
    { editor_background_image_blur: '40', editor_background_image_zoom: 0.1 },
    { editor_background_image_blur: 24, editor_background_image_zoom: 0.5 },
  ],
  [
    { editor_background_image_position_x: null, editor_background_image_position_y: -5 },
    { editor_background_image_position_x: 50, editor_background_image_position_y: 0 },
  ],
  [{ name: 'Tide', editor_text_color: undefined }, {}],
])('makes of %j what the editor can show', (change, expected) => {
  // `toEqual` passes over keys whose value is undefined, so the last row holds whether or not the
  // parser keeps `editor_text_color`.
  expect(normalizeEditorAppearancePatch(change, null, null)).toEqual(expected)
})

it('keeps the opacity that a background already had', () => {
  const change = { editor_background_color: '#000000' }
  expect(normalizeEditorAppearancePatch(change, 0.6, '#FFFFFF').editor_background_opacity).toBe(0.6)
  // An explicit null differs from leaving the opacity out: the earlier 0.6 is dropped, and the
  // earlier colour brings the default of 0.25.
  const reset = { editor_background_opacity: null }
  expect(normalizeEditorAppearancePatch(reset, 0.6, '#FFFFFF').editor_background_opacity).toBe(0.25)
})
