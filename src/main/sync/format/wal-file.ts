import { type DatabaseImage, isValidPageSize } from './page-hashes'

/** SQLite's write-ahead log, as its file format documents it. Header fields are always big-endian. */

const WAL_HEADER_SIZE = 32
const WAL_FRAME_HEADER_SIZE = 24
const WAL_MAGIC_LE = 0x377f0682
const WAL_MAGIC_BE = 0x377f0683
const WAL_FORMAT_VERSION = 3_007_000

type Checksum = readonly [number, number]

export type WalHeader = {
  /** The byte order of the words that checksums run over. */
  readonly bigEndian: boolean
  readonly pageSize: number
  readonly checkpointSeq: number
  readonly salt1: number
  readonly salt2: number
  readonly checksum: Checksum
}

/** The end of a committed transaction. */
export type WalPosition = {
  readonly committedFrameCount: number
  readonly checksum: Checksum
  /** The database's size after that commit. */
  readonly pageCount: number
}

function walChecksumBytes(bytes: Buffer, bigEndian: boolean, [s0, s1]: Checksum): Checksum {
  const words = new DataView(bytes.buffer, bytes.byteOffset, bytes.length)
  for (let offset = 0; offset < bytes.length; offset += 8) {
    s0 = (s0 + words.getUint32(offset, !bigEndian) + s1) >>> 0
    s1 = (s1 + words.getUint32(offset + 4, !bigEndian) + s0) >>> 0
  }
  return [s0, s1]
}

const isStoredAt = (bytes: Buffer, offset: number, [first, second]: Checksum) =>
  bytes.readUInt32BE(offset) === first && bytes.readUInt32BE(offset + 4) === second

export function readWalHeader(wal: DatabaseImage): WalHeader | null {
  const bytes = wal.read(0, WAL_HEADER_SIZE)
  if (bytes.length < WAL_HEADER_SIZE) return null
  const magic = bytes.readUInt32BE(0)
  const bigEndian = magic === WAL_MAGIC_BE
  const pageSize = bytes.readUInt32BE(8)
  const checksum = walChecksumBytes(bytes.subarray(0, 24), bigEndian, [0, 0])
  const isValid =
    (bigEndian || magic === WAL_MAGIC_LE) &&
    bytes.readUInt32BE(4) === WAL_FORMAT_VERSION &&
    isValidPageSize(pageSize) &&
    isStoredAt(bytes, 24, checksum)
  if (!isValid) return null
  return {
    bigEndian,
    pageSize,
    checkpointSeq: bytes.readUInt32BE(12),
    salt1: bytes.readUInt32BE(16),
    salt2: bytes.readUInt32BE(20),
    checksum,
  }
}

/**
 * Reads the transactions committed after `start`, and keeps `take` of the last version of each page.
 * A torn frame, or one of an earlier log, ends the scan. Null when the log does not reach `start`, or
 * names a page that can't exist.
 */
export function scanWal<Kept>(
  wal: DatabaseImage,
  header: WalHeader,
  start: WalPosition,
  take: (page: Buffer, index: number) => Kept,
): { position: WalPosition; pages: Map<number, Kept> } | null {
  const frameSize = WAL_FRAME_HEADER_SIZE + header.pageSize
  const frameCount = Math.floor((wal.size - WAL_HEADER_SIZE) / frameSize)
  if (frameCount < start.committedFrameCount) return null
  const pages = new Map<number, Kept>()
  const uncommitted = new Map<number, Kept>()
  let position = start
  let { checksum } = start
  for (let number = start.committedFrameCount; number < frameCount; number += 1) {
    const frame = wal.read(WAL_HEADER_SIZE + number * frameSize, frameSize)
    if (frame.length < frameSize || !isStoredAt(frame, 8, [header.salt1, header.salt2])) break
    const page = frame.subarray(WAL_FRAME_HEADER_SIZE)
    checksum = walChecksumBytes(frame.subarray(0, 8), header.bigEndian, checksum)
    checksum = walChecksumBytes(page, header.bigEndian, checksum)
    if (!isStoredAt(frame, 16, checksum)) break
    const index = frame.readUInt32BE(0) - 1
    if (index < 0) return null
    uncommitted.set(index, take(page, index))
    const pageCount = frame.readUInt32BE(4)
    if (pageCount === 0) continue
    for (const [committed, kept] of uncommitted) pages.set(committed, kept)
    uncommitted.clear()
    position = { committedFrameCount: number + 1, checksum, pageCount }
  }
  for (const index of pages.keys()) if (index >= position.pageCount) pages.delete(index)
  return { position, pages }
}
