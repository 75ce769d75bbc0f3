import { expect, it } from 'vitest'
import { normalizeFormatConfig } from './format-config'
import {
  resolvePhysicalPageSize,
  resolvePublicationContentRect,
  resolvePublicationLayout,
} from './publication-layout'

it.each([{}, 'not json', '[1]', null])('lays %j out as the default A4 page', stored => {
  expect(resolvePublicationLayout(stored).publicationLayout).toMatchObject({
    page: { widthPx: 794, heightPx: 1123 },
    header: { rect: { xPx: 76, yPx: 0, widthPx: 642, heightPx: 95 } },
    footer: { rect: { xPx: 76, yPx: 1028, widthPx: 642, heightPx: 95 } },
    body: { xPx: 76, yPx: 95, widthPx: 642, heightPx: 933 },
  })
})

it('stores usable values unbounded, and bounds them when resolving', () => {
  const stored = normalizeFormatConfig({
    contentWidthPx: 100,
    marginLeftPx: ' 30 ',
    marginTopPx: '30px',
    pageSize: 'Letter',
    emptySpaceAfterSegments: 'true',
    runningHeaderTextAlign: 'justify',
    other: 1,
  })
  expect(JSON.stringify(stored)).toBe('{"marginLeftPx":30,"contentWidthPx":100}')
  expect(resolvePublicationLayout(stored).config.contentWidthPx).toBe(420)
})

it.each([
  [
    { marginTopPx: 0, headerBodyGapPx: 40 },
    { yPx: 0, heightPx: 1028 },
  ],
  [
    { headerBodyGapPx: 40, footerBodyGapPx: 10 },
    { yPx: 135, heightPx: 883 },
  ],
  [{ marginLeftPx: 500, marginRightPx: 900 }, { widthPx: 0 }],
])('gives %j the body %j', (config, body) => {
  expect(resolvePublicationLayout(config).publicationLayout.body).toMatchObject(body)
})

it('centres a narrow column, and prints A4 at exactly its size', () => {
  const { body } = resolvePublicationLayout({}).publicationLayout
  expect(resolvePublicationContentRect(body, 420)).toMatchObject({ xPx: 187, widthPx: 420 })
  expect(resolvePhysicalPageSize(794, 1123)).toEqual({ width: 210, height: 297 })
  expect(resolvePhysicalPageSize(960, 96)).toEqual({ width: 254, height: 25.4 })
})
