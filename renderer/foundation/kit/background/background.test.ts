/*
 * Checks the way of a background setting from record to setting, from setting to patch, and from
 * setting to CSS. The cases centre on odd input: missing records, unknown modes, numbers kept as
 * text, and fields that must not be written.
 */
import { describe, expect, test } from 'vitest'
import { backgroundImageStyle } from './background-image-style'
import {
  DEFAULT_BACKGROUND_SETTING,
  readBannerBackground,
  readGraphBackground,
  toBannerBackgroundPatch,
  toGraphBackgroundPatch,
} from './background-setting'

const banner_image = { url: 'banner.png' }

describe('reading', () => {
  test('a missing project gives the defaults', () => {
    expect(readGraphBackground(undefined)).toEqual(DEFAULT_BACKGROUND_SETTING)
  })

  // An unknown mode falls back to the project's banner, but a custom mode without a picture shows
  // nothing, although a banner is there.
  test.each([
    ['?', 'project', 'banner.png'],
    ['custom', 'custom', null],
    ['hidden', 'hidden', null],
  ])('the stored mode %j reads as %j and shows %j', (graph_image_mode, mode, imageUrl) => {
    const project = { graph_image_mode, banner_image, graph_image: null }
    expect(readGraphBackground(project)).toMatchObject({ mode, imageUrl })
  })

  test('banner positions are read from their texts', () => {
    // One position that can be parsed, one that cannot, and a blur that is no finite number: the
    // last two take their defaults.
    const entity = {
      banner_position_x: '25.5',
      banner_position_y: 'middle',
      banner_image_blur: NaN,
    }
    expect(readBannerBackground(entity, { banner_image })).toMatchObject({
      positionX: 25.5,
      positionY: 50,
      blur: 0,
      imageUrl: 'banner.png',
    })
  })
})

test('a patch names only what changes, and never the picture it leads to', () => {
  // Includes imageUrl on purpose, to see it left out of both patches.
  const change = { mode: 'custom', customImageId: 3, positionX: 25.5, imageUrl: 'x.png' } as const
  expect(toGraphBackgroundPatch(change)).toEqual({
    graph_image_mode: 'custom',
    graph_image_id: 3,
    graph_image_position_x: 25.5,
  })
  expect(toBannerBackgroundPatch(change)).toEqual({
    banner_mode: 'custom',
    banner_image_id: 3,
    banner_position_x: '25.5',
  })
})

// The defaults need no transform. A blur of 4 scales by 1 * 1.03 without a shift, as the picture
// is centred; zoom 2 at position 0 shifts by (0 - 50) * (1 - 2) = 50 per cent.
test.each([
  [{}, undefined],
  [{ blur: 4 }, 'translate(0%, 0%) scale(1.03)'],
  [{ zoom: 2, positionX: 0 }, 'translate(50%, 0%) scale(2)'],
])('%j moves the picture by %j', (setting, transform) => {
  const style = backgroundImageStyle({ ...DEFAULT_BACKGROUND_SETTING, ...setting })
  expect(style.transform?.replace('-0%', '0%')).toBe(transform)
})
