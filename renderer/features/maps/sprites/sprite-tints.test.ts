/*
 * Tests how tints are chosen, applied to pixels and drawn in a preview. The first two tables call
 * the pure functions with small inputs. The drawing tests replace the browser's Image and the
 * canvas context with stubs, so a test decides itself when a picture has loaded and then looks at
 * the recorded calls.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { drawSpritePreview } from './draw-sprite-preview'
import { resolvePreviewTints } from './preview-tints'
import type { MapIconDefinition } from './sprite-definition'
import { tintPixels } from './tint-stamp-image'

const plain: MapIconDefinition = {
  id: 'a',
  label: 'A',
  source: 'asset',
  assetUrl: 'a.webp',
  category: 'props',
}
const town: MapIconDefinition = {
  ...plain,
  tintChannels: [
    { id: 'red', label: 'Accent', defaultHex: '#aa0000' },
    { id: 'green', label: 'Foliage', defaultHex: '#00aa00' },
  ],
}

// Removes the stubbed Image, so that it does not reach the next test.
afterEach(() => {
  vi.unstubAllGlobals()
})

// In the second row blue is dropped because the town has no such channel. In the third 'brick' is
// no colour, so the default steps in. The plain sprite names no channels and gets green from the
// listing tint, or nothing at all.
test.each([
  [town, { chromaListingTintHex: '#555' }, { red: '#AA0000', green: '#00AA00' }],
  [
    town,
    { stampTintPreview: '#111', stampTintPreviews: { red: '#222', blue: '#333' } },
    { red: '#222222', green: '#111111' },
  ],
  [town, { stampTintPreviews: { red: 'brick' } }, { red: '#AA0000', green: '#00AA00' }],
  [plain, { chromaListingTintHex: '#555' }, { green: '#555555' }],
  [plain, {}, {}],
])('a chosen tint goes before the default (%#)', (sprite, colors, expected) => {
  expect(resolvePreviewTints(sprite, colors)).toEqual(expected)
})

// The first row has the weight 128 / 255, about 0.502, which turns the tint 200, 100, 50 into 100,
// 50, 25. The second multiplies the alpha 200 by 128 / 255, giving 100. The last two lie exactly
// on the limits, 90 and 18, which must be exceeded.
test.each([
  ['a shaded key keeps its shade', [0, 128, 0, 255], [100, 50, 25, 255]],
  ['the alpha of a tint multiplies', [255, 90, 90, 200], [0, 0, 255, 100]],
  ['a key without a tint stays', [0, 0, 255, 255], [0, 0, 255, 255]],
  ['a dark pixel is no key', [0, 90, 0, 255], [0, 90, 0, 255]],
  ['a lead of 18 is no key', [200, 218, 0, 255], [200, 218, 0, 255]],
])('%s', (_, pixel, expected) => {
  const pixels = Uint8ClampedArray.from(pixel)
  tintPixels(pixels, { green: '#c86432', red: '#0000ff80' })
  expect([...pixels]).toEqual(expected)
})

function startPreview(...request: [MapIconDefinition, Parameters<typeof drawSpritePreview>[2]?]) {
  const image = { naturalWidth: 134, naturalHeight: 52, onload: null as (() => void) | null }
  // The proxy makes `new Image()` return the object above, which lets finishLoading call the
  // handler that the preview has set on it.
  vi.stubGlobal('Image', new Proxy(class {}, { construct: () => image }))
  const context = {
    clearRect: vi.fn(),
    fillRect: vi.fn(),
    drawImage: vi.fn(),
    save() {},
    restore() {},
  }
  const canvas = { width: 48, height: 48, getContext: () => context }
  const cancel = drawSpritePreview(canvas as unknown as HTMLCanvasElement, ...request)
  // The handler is null after a cancel, so the call is optional.
  return { context, cancel, finishLoading: () => image.onload?.() }
}

test('a preview is fitted by its longer side and centred', () => {
  const { context, finishLoading } = startPreview(plain)
  finishLoading()
  const [, ...box] = context.drawImage.mock.calls[0]!
  // The scale is 48 / 134, so 52 becomes 18.63 high, and (48 - 18.63) / 2 leaves 14.69 above it.
  expect(box.map(value => Number(value.toFixed(2)))).toEqual([0, 14.69, 48, 18.63])
})

test('a cancelled preview does not draw when its picture arrives', () => {
  const { context, cancel, finishLoading } = startPreview(plain)
  cancel()
  finishLoading()
  expect(context.drawImage).not.toHaveBeenCalled()
})

// The fill is the only use of fillRect in the preview, so its call count shows whether the tint
// was accepted.
test.each([
  ['#123456', 1],
  ['moss', 0],
])('line art lies on a fill only if %s is a colour', (stampTintPreview, fills) => {
  const { context, finishLoading } = startPreview(
    { ...plain, multiplyTintLineArt: true },
    { stampTintPreview },
  )
  finishLoading()
  expect(context.fillRect).toHaveBeenCalledTimes(fills)
})
