import type { Transaction } from '@main/db/database'
import type { SqliteConnection } from '@main/db/open-database'
import type { IdMaps } from './id-maps'

/** A staged database, and its row ids in the live database's numbering. */
export type MergeSource = { readonly connection: SqliteConnection; readonly ids: IdMaps }

export type MergeContext = {
  readonly transaction: Transaction
  /** The connection that the transaction runs on. */
  readonly live: SqliteConnection
  readonly remote: MergeSource
  readonly base: MergeSource
  /** As recent as the base, after crossed merges. */
  readonly otherBases: readonly MergeSource[]
  /** The other computer's folder name. */
  readonly device: string
  /** Imported merge revisions whose other parent has not come yet, by the uuid of that parent. */
  readonly mergesByAwaitedParent: Map<string, number[]>
}
