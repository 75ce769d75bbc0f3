import { bytesOfBase64 } from '@shared/utils/base64'
import { Deflate } from 'fflate'
import type { Size } from '../geometry/points'
import { TILE_SIDE } from './land'

// A PNG whose rows are compressed in strips, one for each row of tiles. After a stroke on a large map
// only the strips that it touched are compressed again, and the text of the others stays the same.

export type PngStrip = Readonly<{
  /** Whole groups of three bytes, so that the texts of strips can be joined. */
  base64: string
  byteCount: number
  checksum: number
}>

/** `alpha` holds one byte a pixel, and is shown in white. */
export type PixelFormat = 'rgba' | 'alpha'

type Bytes = ArrayLike<number>

const BYTES_PER_PIXEL = { rgba: 4, alpha: 1 }
const URL_PREFIX = 'data:image/png;base64,'
const ZLIB_HEADER = [0x78, 0x01]
/** Compressed data may hold any number of these. */
const EMPTY_BLOCK = [0, 0, 0, 255, 255]
const LAST_BLOCK = [3, 0]
/** Holds the checksum of each strip. Other programs skip it. */
const CHECKSUMS_CHUNK = 'stRp'
const CHUNK_FRAME = 12
const ADLER_MODULUS = 65_521

const rowLengthOf = (width: number, format: PixelFormat) => width * BYTES_PER_PIXEL[format] + 1

export function compressStrip(pixels: Uint8Array, width: number, format: PixelFormat): PngStrip {
  const rowLength = rowLengthOf(width, format)
  const rows = pixels.length / (rowLength - 1)
  // Each row begins with the number of its filter. Land textures repeat, and compress best without one.
  const bytes = new Uint8Array(rows * rowLength)
  for (let row = 0; row < rows; row++) {
    const start = row * (rowLength - 1)
    bytes.set(pixels.subarray(start, start + rowLength - 1), row * rowLength + 1)
  }
  const data: Bytes[] = []
  const deflate = new Deflate({ level: 6 }, piece => data.push(piece))
  deflate.push(bytes)
  // Ends on a whole byte, so that another strip can follow.
  deflate.flush(true)
  while (lengthOf(data) % 3) data.push(EMPTY_BLOCK)
  return {
    base64: base64Of(chunk('IDAT', ...data)),
    byteCount: bytes.length,
    checksum: adler32(bytes),
  }
}

/** The data URL in pieces, of which the strips are the long ones. */
export function joinStrips(size: Size, format: PixelFormat, strips: readonly PngStrip[]): string[] {
  const checksum = strips.reduce(
    (sum, strip) => joinedAdler32(sum, strip.checksum, strip.byteCount),
    1,
  )
  const checksums = strips.flatMap(strip => bigEndian(strip.checksum))
  while (checksums.length % 3) checksums.push(0)
  return [
    startOf(size, format) + base64Of(chunk(CHECKSUMS_CHUNK, checksums)) + DATA_START,
    ...strips.map(({ base64 }) => base64),
    base64Of(chunk('IDAT', LAST_BLOCK, bigEndian(checksum)), chunk('IEND')),
  ]
}

/** The strips of a data URL that was joined from them, and `undefined` for any other picture. */
export function splitStrips(url: string, size: Size, format: PixelFormat): PngStrip[] | undefined {
  const start = startOf(size, format)
  if (!url.startsWith(start)) return undefined
  let at = start.length
  const type = String.fromCharCode(...bytesOfBase64(url.slice(at, at + 12)).subarray(4, 8))
  if (type !== CHECKSUMS_CHUNK) return undefined
  const nextChunk = () => {
    const { buffer } = bytesOfBase64(url.slice(at, at + 12))
    const length = ((new DataView(buffer).getUint32(0) + CHUNK_FRAME) / 3) * 4
    at += length
    return url.slice(at - length, at)
  }
  const checksums = bytesOfBase64(nextChunk())
  at += DATA_START.length
  return Array.from({ length: Math.ceil(size.height / TILE_SIDE) }, (_, index) => ({
    base64: nextChunk(),
    byteCount:
      Math.min(TILE_SIDE, size.height - index * TILE_SIDE) * rowLengthOf(size.width, format),
    checksum: new DataView(checksums.buffer).getUint32(8 + 4 * index),
  }))
}

/** Describes the picture, and tells ours from those of other programs. */
function startOf({ width, height }: Size, format: PixelFormat): string {
  const colorType = format === 'rgba' ? 6 : 3
  const header = [...bigEndian(width), ...bigEndian(height), 8, colorType, 0, 0, 0]
  // White at every alpha; the last one is opaque without being listed.
  const palette = [chunk('PLTE', Array(768).fill(255)), chunk('tRNS', [...Array(255).keys()])]
  const signature = [0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a]
  const parts = [signature, chunk('IHDR', header), ...(format === 'alpha' ? palette : [])]
  return URL_PREFIX + base64Of(...parts)
}

const lengthOf = (pieces: readonly Bytes[]) => pieces.reduce((sum, { length }) => sum + length, 0)

function joined(pieces: readonly Bytes[]): Uint8Array {
  const bytes = new Uint8Array(lengthOf(pieces))
  let at = 0
  for (const piece of pieces) {
    bytes.set(piece, at)
    at += piece.length
  }
  return bytes
}

function chunk(type: string, ...data: readonly Bytes[]): Uint8Array {
  const named = joined([[...type].map(letter => letter.charCodeAt(0)), ...data])
  return joined([bigEndian(lengthOf(data)), named, bigEndian(crc32(named))])
}

const bigEndian = (value: number) => [24, 16, 8, 0].map(shift => (value >>> shift) & 255)

function base64Of(...pieces: readonly Bytes[]): string {
  const bytes = joined(pieces)
  let text = ''
  for (let at = 0; at < bytes.length; at += 0x8000) {
    text += String.fromCharCode(...bytes.subarray(at, at + 0x8000))
  }
  return btoa(text)
}

const crcTable = Uint32Array.from({ length: 256 }, (_, byte) => {
  let crc = byte
  for (let bit = 0; bit < 8; bit++) crc = crc & 1 ? (crc >>> 1) ^ 0xedb88320 : crc >>> 1
  return crc
})

function crc32(bytes: Uint8Array): number {
  let crc = -1
  for (const byte of bytes) crc = crcTable[(crc ^ byte) & 255]! ^ (crc >>> 8)
  return ~crc >>> 0
}

const DATA_START = base64Of(chunk('IDAT', ZLIB_HEADER, EMPTY_BLOCK, EMPTY_BLOCK))

function adler32(bytes: Uint8Array): number {
  let [low, high] = [1, 0]
  for (let at = 0; at < bytes.length; ) {
    // As many as fit before the sums could overflow 32 bits
    const end = Math.min(at + 3800, bytes.length)
    for (; at < end; at++) {
      low += bytes[at]!
      high += low
    }
    low %= ADLER_MODULUS
    high %= ADLER_MODULUS
  }
  return high * 65_536 + low
}

/** The checksum of two pieces in a row, of which the second is `length` bytes long. */
function joinedAdler32(first: number, second: number, length: number): number {
  const [low, high] = [first % 65_536, Math.floor(first / 65_536)]
  const [nextLow, nextHigh] = [second % 65_536, Math.floor(second / 65_536)]
  const before = low + ADLER_MODULUS - 1
  const joinedLow = (before + nextLow) % ADLER_MODULUS
  const joinedHigh = (high + nextHigh + (length % ADLER_MODULUS) * before) % ADLER_MODULUS
  return joinedHigh * 65_536 + joinedLow
}
