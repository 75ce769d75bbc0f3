import { type ChangedPage, isValidPageSize } from './page-hashes'
import { compressZstd, decompressZstd } from './zstd'

/*
 * One Zstandard frame. Inside, little-endian 32-bit numbers:
 *   "LPD1", page size, page count after the delta, number of entries
 *   then for each entry, by ascending index: page index, the page's bytes
 */
const MAGIC = 'LPD1'
const HEADER_SIZE = 16
const INDEX_SIZE = 4
const HEADROOM_BYTES = 65_536

export type PageDelta = {
  readonly pageSize: number
  readonly pageCount: number
  readonly pages: readonly ChangedPage[]
}

/** How large the base, and the database after any delta, may be in a chain that ends at this size. */
export const chainSizeCap = (finalSize: number) => Math.ceil(finalSize * 1.25) + HEADROOM_BYTES

/** A delta that changes every page, at the smallest page size. */
export const deltaSizeCap = (finalSize: number) =>
  HEADER_SIZE + Math.ceil(finalSize / 512) * (512 + INDEX_SIZE) + HEADROOM_BYTES

export function encodePageDelta({ pageSize, pageCount, pages }: PageDelta): Buffer {
  if (!isValidPageSize(pageSize)) throw new Error(`Invalid page size: ${pageSize}`)
  const bytes = Buffer.alloc(HEADER_SIZE + pages.length * (INDEX_SIZE + pageSize))
  bytes.write(MAGIC, 'latin1')
  bytes.writeUInt32LE(pageSize, 4)
  bytes.writeUInt32LE(pageCount, 8)
  bytes.writeUInt32LE(pages.length, 12)
  pages.forEach(({ index, data }, entry) => {
    if (index <= (pages[entry - 1]?.index ?? -1) || index >= pageCount) {
      throw new Error(`Invalid or unsorted delta page index: ${index}`)
    }
    if (data.length !== pageSize) {
      throw new Error(`Delta page ${index} has ${data.length} bytes, expected ${pageSize}`)
    }
    const offset = HEADER_SIZE + entry * (INDEX_SIZE + pageSize)
    bytes.writeUInt32LE(index, offset)
    bytes.set(data, offset + INDEX_SIZE)
  })
  return compressZstd(bytes)
}

export function decodePageDelta(compressed: Uint8Array, cap: number): PageDelta {
  const bytes = decompressZstd(compressed, cap)
  if (bytes.length < HEADER_SIZE || bytes.toString('latin1', 0, 4) !== MAGIC) {
    throw new Error('Invalid page delta header')
  }
  const pageSize = bytes.readUInt32LE(4)
  if (!isValidPageSize(pageSize)) throw new Error(`Invalid page delta page size: ${pageSize}`)
  const pageCount = bytes.readUInt32LE(8)
  const entrySize = INDEX_SIZE + pageSize
  const expected = HEADER_SIZE + bytes.readUInt32LE(12) * entrySize
  if (bytes.length !== expected) {
    throw new Error(`Page delta length ${bytes.length} does not match header (${expected})`)
  }
  const pages: ChangedPage[] = []
  for (let offset = HEADER_SIZE; offset < bytes.length; offset += entrySize) {
    const index = bytes.readUInt32LE(offset)
    if (index <= (pages.at(-1)?.index ?? -1) || index >= pageCount) {
      throw new Error(`Invalid page index ${index} in page delta`)
    }
    pages.push({ index, data: bytes.subarray(offset + INDEX_SIZE, offset + entrySize) })
  }
  return { pageSize, pageCount, pages }
}
