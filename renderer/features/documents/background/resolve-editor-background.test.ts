/*
 * Checks which image `resolveEditorBackground` picks for a mode and two image ids, and how it
 * limits the remaining settings.
 */
import { expect, test } from 'vitest'
import { resolveEditorBackground } from './resolve-editor-background'

const settings = (imageId: unknown, more: object = {}) => ({
  imageId,
  opacity: null,
  size: null,
  positionX: null,
  positionY: null,
  blur: null,
  zoom: null,
  ...more,
})

// An explicit mode doesn't fall back: "custom" with the id 0 shows nothing, although 7 is there
// for all. An unknown mode is treated like a missing one.
test.each([
  ['none', 12, 7, undefined],
  [null, 12, 7, 12],
  [null, null, 7, 7],
  [null, null, null, undefined],
  ['studio', 12, 7, 7],
  ['custom', 0, 7, undefined],
  ['custom', 2.5, 7, undefined],
  ['anything', 12, 7, 12],
])('mode %j with %j of its own and %j for all shows %j', (mode, own, studio, shown) => {
  expect(resolveEditorBackground(mode, settings(own), settings(studio))?.imageId).toBe(shown)
})

// Numbers are moved to the nearest limit, so "0.2" becomes 0.5, while "left" and "huge" give way
// to defaults.
test('settings beyond what can be drawn are held back', () => {
  const wild = settings(1, { opacity: 1.7, zoom: '0.2', blur: 40, positionX: 'left', size: 'huge' })
  expect(resolveEditorBackground('custom', wild, settings(null))).toEqual({
    imageId: 1,
    size: 'cover',
    opacity: 1,
    positionX: 50,
    positionY: 50,
    blur: 24,
    zoom: 0.5,
  })
})
