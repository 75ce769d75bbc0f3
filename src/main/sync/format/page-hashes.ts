import { createHash } from 'node:crypto'
import { hashString } from '@main/utils/hash'

export const DIGEST_BYTES = 32
const MIN_PAGE_SIZE = 512
const MAX_PAGE_SIZE = 65_536

/** A database's identity for sync. Pages are counted from 0. */
export type DatabasePageHashes = {
  /** The page-hash root: the SHA-256 of `pageHashes`. */
  readonly sha256: string
  readonly size: number
  readonly pageSize: number
  readonly pageCount: number
  /** The SHA-256 digest of each page, in order. */
  readonly pageHashes: Uint8Array
}

export type ChangedPage = { readonly index: number; readonly data: Uint8Array }

/** A database in memory or in a file. What `read` returns is valid until the next call. */
export type DatabaseImage = {
  readonly size: number
  readonly read: (position: number, length: number) => Buffer
}

export const imageOfBuffer = (bytes: Buffer): DatabaseImage => ({
  size: bytes.length,
  read: (position, length) => bytes.subarray(position, position + length),
})

export const isValidPageSize = (size: number) =>
  size >= MIN_PAGE_SIZE && size <= MAX_PAGE_SIZE && (size & (size - 1)) === 0

/** Change counter, schema cookie, version-valid-for: copies of one content differ in these. */
const VOLATILE_HEADER_FIELDS = [24, 40, 92]

export function hashPage(page: Uint8Array, index: number): Buffer {
  const bytes = index === 0 ? Uint8Array.from(page) : page
  if (index === 0) for (const offset of VOLATILE_HEADER_FIELDS) bytes.fill(0, offset, offset + 4)
  return createHash('sha256').update(bytes).digest()
}

export const digestAt = (pageHashes: Uint8Array, index: number) =>
  pageHashes.subarray(index * DIGEST_BYTES, (index + 1) * DIGEST_BYTES)

function readSqlitePageSize(image: DatabaseImage): number {
  if (image.size < 100) throw new Error('SQLite database file is smaller than its header')
  const stored = image.read(16, 2).readUInt16BE()
  const pageSize = stored === 1 ? MAX_PAGE_SIZE : stored
  if (!isValidPageSize(pageSize)) throw new Error(`Invalid SQLite page size: ${pageSize}`)
  return pageSize
}

const READ_BYTES = 1024 * 1024

export function hashDatabase(image: DatabaseImage): DatabasePageHashes {
  const { size } = image
  const pageSize = readSqlitePageSize(image)
  if (size % pageSize !== 0) {
    throw new Error(`Database length ${size} is not a multiple of page size ${pageSize}`)
  }
  const pageHashes = new Uint8Array((size / pageSize) * DIGEST_BYTES)
  for (let position = 0; position < size; position += READ_BYTES) {
    const pages = image.read(position, Math.min(READ_BYTES, size - position))
    for (let offset = 0; offset < pages.length; offset += pageSize) {
      const index = (position + offset) / pageSize
      pageHashes.set(
        hashPage(pages.subarray(offset, offset + pageSize), index),
        index * DIGEST_BYTES,
      )
    }
  }
  return describeHashes(pageHashes, pageSize)
}

export function describeHashes(pageHashes: Uint8Array, pageSize: number): DatabasePageHashes {
  const pageCount = pageHashes.length / DIGEST_BYTES
  const size = pageCount * pageSize
  return { sha256: hashString(pageHashes), size, pageSize, pageCount, pageHashes }
}

/** The indexes of the pages that differ or are new. A shrink shows only in the page count. */
export function diffPageHashes(previous: Uint8Array, next: Uint8Array): number[] {
  const changed: number[] = []
  for (let index = 0; index < next.length / DIGEST_BYTES; index += 1) {
    if (Buffer.compare(digestAt(previous, index), digestAt(next, index)) !== 0) changed.push(index)
  }
  return changed
}

/** The hashes after some pages were written. `pages` must hold every page that is new. */
export function applyPagesToHashes(
  previous: DatabasePageHashes,
  pageCount: number,
  pages: readonly ChangedPage[],
): DatabasePageHashes {
  const pageHashes = new Uint8Array(pageCount * DIGEST_BYTES)
  pageHashes.set(previous.pageHashes.subarray(0, pageHashes.length))
  for (const { index, data } of pages) pageHashes.set(hashPage(data, index), index * DIGEST_BYTES)
  return describeHashes(pageHashes, previous.pageSize)
}
