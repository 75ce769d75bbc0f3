// @vitest-environment happy-dom
import { readFileSync } from 'node:fs'
import { create } from 'fontkit'
import { expect, test } from 'vitest'
import { packageFonts } from './epub-assets'

test('a variable font is packed as one for text and one for bold words', async () => {
  const file =
    'node_modules/@fontsource-variable/montserrat/files/montserrat-latin-wght-normal.woff2'
  const dataUrl = `data:font/woff2;base64,${readFileSync(file, 'base64')}`
  const style = { style: 'normal', format: 'woff2', fileName: '', filePath: '', dataUrl } as const
  const faces = [{ id: 'face', weight: 100, maxWeight: 900, ...style }]
  const font = { id: 'font', family: 'Montserrat', category: 'sans-serif', createdAt: 0 } as const
  const { items, css } = await packageFonts([{ ...font, faces }])
  expect(css.match(/font-weight: [^;]+/g)).toEqual(['font-weight: 400', 'font-weight: 700'])
  const packed = items.map(({ contents }) => create(Buffer.from(contents as Uint8Array)))
  expect(packed).toMatchObject([{ variationAxes: {} }, { variationAxes: {} }])
})
