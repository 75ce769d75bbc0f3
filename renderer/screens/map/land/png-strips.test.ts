/*
 * Joins compressed strips into a PNG and reads it back in three ways: with sharp for the pixels,
 * with zlib for the raw stream, and with `splitStrips` for the strips themselves.
 */
import { inflateSync } from 'node:zlib'
import sharp from 'sharp'
import { expect, test } from 'vitest'
import { compressStrip, joinStrips, type PixelFormat, splitStrips } from './png-strips'

const SIZE = { width: 300, height: 700 }

/** Noise above, a repeating pattern below. */
const pixelsOf = (bytesPerPixel: number) =>
  Uint8Array.from({ length: SIZE.width * SIZE.height * bytesPerPixel }, (_, at) =>
    at < 200_000 ? Math.imul(at ^ (at >> 7), 0x9e3779b1) >>> 24 : at % 240,
  )

function encode(format: PixelFormat, pixels: Uint8Array) {
  const rowLength = pixels.length / SIZE.height
  // `subarray` stops at the end of the pixels, so the last strip has 700 − 512 = 188 rows.
  const strips = [0, 256, 512].map(top =>
    compressStrip(pixels.subarray(top * rowLength, (top + 256) * rowLength), SIZE.width, format),
  )
  const url = joinStrips(SIZE, format, strips).join('')
  return { strips, url, png: Buffer.from(url.slice(url.indexOf(',') + 1), 'base64') }
}

/** Fails unless the checksum is right. */
function inflate(png: Buffer) {
  const data: Buffer[] = []
  // Chunks follow an 8-byte signature, and each adds 12 bytes to its data: length, type and CRC.
  for (let at = 8; at < png.length; at += png.readUInt32BE(at) + 12) {
    const isData = png.toString('latin1', at + 4, at + 8) === 'IDAT'
    if (isData) data.push(png.subarray(at + 8, at + 8 + png.readUInt32BE(at)))
  }
  return inflateSync(Buffer.concat(data))
}

test.each(['rgba', 'alpha'] as const)(
  'a picture joined from %s strips keeps every pixel',
  async format => {
    const pixels = pixelsOf(format === 'rgba' ? 4 : 1)
    const { strips, url, png } = encode(format, pixels)
    const read = await sharp(png, { failOn: 'warning' }).ensureAlpha().raw().toBuffer()
    // An alpha byte is an index into a white palette, so 7 must read back as 255, 255, 255, 7.
    const white = () =>
      Uint8Array.from({ length: 4 * pixels.length }, (_, at) =>
        at % 4 === 3 ? pixels[(at - 3) / 4]! : 255,
      )
    expect(read.equals(format === 'rgba' ? pixels : white())).toBe(true)
    // Each row has one filter byte before its pixels: 840,000 + 700 for `rgba`.
    expect(inflate(png)).toHaveLength(pixels.length + SIZE.height)
    expect(splitStrips(url, SIZE, format)).toEqual(strips)
  },
)

test('a picture of another program or size has no strips', async () => {
  const { url } = encode('alpha', pixelsOf(1))
  // The height is part of the header that the URL must start with.
  expect(splitStrips(url, { width: 300, height: 900 }, 'alpha')).toBeUndefined()
  // Written again by sharp, the picture loses the chunk of strip checksums, without which it
  // cannot be split.
  const png = await sharp(encode('alpha', pixelsOf(1)).png)
    .png()
    .toBuffer()
  const other = `data:image/png;base64,${png.toString('base64')}`
  expect(splitStrips(other, SIZE, 'rgba')).toBeUndefined()
})
