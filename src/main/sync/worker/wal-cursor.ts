import { isDeepStrictEqual } from 'node:util'
import { isNotFoundError } from '@main/storage/folder-access'
import { describeFile } from '../common/file-signature'
import { withFileImage } from '../format/file-image'
import {
  type ChangedPage,
  type DatabaseImage,
  type DatabasePageHashes,
  digestAt,
  hashPage,
} from '../format/page-hashes'
import { readWalHeader, scanWal, type WalHeader, type WalPosition } from '../format/wal-file'

/** The place in the live database's log up to which a published state reaches. Never stored. */
export type WalCursor = {
  readonly header: WalHeader
  readonly position: WalPosition
  /** A checkpoint moves pages out of the log, and changes this. */
  readonly dbFileSignature: string
}

/** Null unless the log provably ends at the captured state: a commit since then changes some page. */
export function snapshotWalCursor(
  databasePath: string,
  captured: DatabasePageHashes,
  signatureBeforeCapture: string | null,
): WalCursor | null {
  if (signatureBeforeCapture === null) return null
  return withWal(databasePath, signatureBeforeCapture, (wal, header) => {
    const { pageSize, pageCount, pageHashes } = captured
    if (header.pageSize !== pageSize) return null
    const start = { committedFrameCount: 0, checksum: header.checksum, pageCount }
    const scan = scanWal(wal, header, start, hashPage)
    if (scan?.position.pageCount !== pageCount) return null
    const isCaptured = [...scan.pages].every(([at, hash]) => hash.equals(digestAt(pageHashes, at)))
    if (!isCaptured) return null
    return { header, position: scan.position, dbFileSignature: signatureBeforeCapture }
  })
}

/** The pages committed since the cursor, ascending. Null when the log no longer continues it. */
export function readWalDelta(
  databasePath: string,
  cursor: WalCursor,
): { pages: ChangedPage[]; cursor: WalCursor } | null {
  return withWal(databasePath, cursor.dbFileSignature, (wal, header) => {
    if (!isDeepStrictEqual(header, cursor.header)) return null
    const scan = scanWal(wal, header, cursor.position, page => Buffer.from(page))
    if (!scan) return null
    const pages = Array.from(scan.pages, ([index, data]) => ({ index, data }))
    // SQLite need not log a page that it appends and frees in one transaction.
    const known = cursor.position.pageCount
    const added = pages.filter(({ index }) => index >= known).length
    if (added < scan.position.pageCount - known) return null
    pages.sort((a, b) => a.index - b.index)
    return { pages, cursor: { ...cursor, position: scan.position } }
  })
}

/** No lock is taken; the result only counts when the database file stayed as it was throughout. */
function withWal<Result>(
  databasePath: string,
  signature: string,
  read: (wal: DatabaseImage, header: WalHeader) => Result | null,
): Result | null {
  if (describeFile(databasePath) !== signature) return null
  try {
    const result = withFileImage(`${databasePath}-wal`, wal => {
      const header = readWalHeader(wal)
      return header && read(wal, header)
    })
    return describeFile(databasePath) === signature ? result : null
  } catch (error) {
    if (isNotFoundError(error)) return null
    throw error
  }
}
