import { hashString } from '@main/utils/hash'
import { MAX_DELTAS, SNAPSHOT_DELTA_EXTENSION } from '../common/constants'
import type { FileSource } from '../common/publish-file'
import type { ManifestFacts } from '../format/database-facts'
import type { SnapshotDatabaseFile } from '../format/manifest'
import { chainSizeCap, encodePageDelta } from '../format/page-delta'
import type { ChangedPage, DatabasePageHashes } from '../format/page-hashes'
import type { WalCursor } from './wal-cursor'

/** The files that make up a published database, and what the next delta is measured against. */
export type PublishChain = ManifestFacts & {
  readonly snapshotId: string
  readonly database: DatabasePageHashes
  readonly base: SnapshotDatabaseFile
  readonly deltas: SnapshotDatabaseFile[]
  /** The largest that the database has been since the base. */
  readonly peakSize: number
  readonly walCursor: WalCursor | null
}

export type ChainFiles = Pick<PublishChain, 'base' | 'deltas' | 'peakSize'> & {
  /** The one file that the publish adds. */
  readonly added: { readonly name: string; readonly source: FileSource } | null
}

export type ChangedPages = {
  readonly count: number
  /** Only called once the cheap limits allow a delta. */
  readonly read: () => readonly ChangedPage[]
}

const MAX_CHANGED_PAGE_SHARE = 0.25
const MAX_DELTA_BYTES_SHARE = 0.35

/** The chain with one more delta; null when a new base is due. */
export function extendChain(
  chain: PublishChain,
  snapshotId: string,
  next: DatabasePageHashes,
  changed: ChangedPages,
): ChainFiles | null {
  const { base, deltas, peakSize, database } = chain
  if (next.sha256 === database.sha256) return { base, deltas, peakSize, added: null }
  const isBaseDue =
    next.pageSize !== database.pageSize ||
    deltas.length >= MAX_DELTAS ||
    changed.count > next.pageCount * MAX_CHANGED_PAGE_SHARE ||
    // After a much smaller backup was restored, readers would refuse the old base as too large.
    peakSize > chainSizeCap(next.size)
  if (isBaseDue) return null

  const contents = encodePageDelta({ ...next, pages: changed.read() })
  const deltaBytes = deltas.reduce((total, { size }) => total + size, contents.length)
  if (deltaBytes > base.size * MAX_DELTA_BYTES_SHARE) return null
  const name = snapshotId + SNAPSHOT_DELTA_EXTENSION
  return {
    base,
    deltas: [...deltas, { file: name, sha256: hashString(contents), size: contents.length }],
    peakSize: Math.max(peakSize, next.size),
    added: { name, source: { contents } },
  }
}
