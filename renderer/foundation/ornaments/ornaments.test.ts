/*
 * Checks the decoration catalogue and the divider SVG with the real drawings: their order and
 * colours, the width an ornament gets and where the rails end.
 */
import { expect, it } from 'vitest'
import { loadDrawing } from '../icons/icon-drawings'
import {
  DecorationCatalog,
  decorationSvgMarkup,
  resolveDecorationGeometry,
  resolveDecorationWidthRatio,
} from './decoration-catalog'
import { renderDividerMarkup } from './divider-markup'

it('holds 25 different ornaments in a fixed order, all in the colour of the text', () => {
  const ids = DecorationCatalog.map(({ id }) => id)
  // The ids are sorted as text, so "fig-14" comes before "fig-2".
  expect([ids[0], ids[1], ids[12], ids[13], ids[24]]).toEqual([
    'fig-14',
    'fig-2',
    'group-19',
    'group-2',
    'group-9',
  ])
  expect(new Set(DecorationCatalog.map(({ svg }) => svg)).size).toBe(25)
  expect(DecorationCatalog.map(decorationSvgMarkup).join()).not.toMatch(/black|stroke|NaN/)
  expect(resolveDecorationGeometry({ decorationId: 'group-12', size: 'large' })).toMatchObject({
    widthRatio: 0.7,
    aspectRatio: 217 / 195,
  })
  expect(resolveDecorationGeometry({ decorationId: 'other' })).toBeUndefined()
})

// The first two widths are clamped. The number 45 is no percentage, so `small` gives 0.25; "wide%"
// holds no number and `huge` is unknown, which leaves `medium` with 0.45.
it.each([
  ['small', '5%', 0.1],
  ['small', '250%', 1],
  ['small', 45, 0.25],
  ['huge', 'wide%', 0.45],
])('sizes a %s ornament of width %s', (size, width, ratio) => {
  expect(resolveDecorationWidthRatio(size, width)).toBe(ratio)
})

// Each half of a rail is read from its inner end outwards. `beaded` without a mark begins at 240 -
// (4 + 12) = 224, just as `straight` does with one, where 12 is half the mark.
it.each([
  ['dashed', null, ['0', '480']],
  ['straight', 'DiamondIcon', ['224', '0', '256', '480']],
  ['beaded', 'DiamondIcon', ['212', '0', '268', '480']],
  ['beaded', null, ['224', '0', '256', '480']],
  ['none', 'DiamondIcon', []],
] as const)('draws the rails of a %s divider with the mark %s', async (line, mark, ends) => {
  // The markup is built without waiting, so the drawing has to be there first.
  await loadDrawing('DiamondIcon')
  const markup = renderDividerMarkup({ line, mark }, { markColor: '#AA0000' })
  expect([...markup.matchAll(/ x[12]="(\d+)"/g)].map(([, x]) => x)).toEqual(ends)
  expect(markup.includes('#AA0000')).toBe(mark !== null)
})
