import type { DocumentKind } from '@shared/content/rich-content'

/** The common ancestor, this computer's database, and the other computer's. */
export type ThreeWay<Value> = Readonly<Record<'base' | 'local' | 'remote', Value>>

/** Names of documents and of whatever else the writer gives a name, by uuid: two may have the same. */
type Names = Map<string, string>

export type SideFindings = {
  readonly edited: Names
  readonly created: Names
  readonly deleted: Names
  hasStructuredChanges: boolean
  /** Documents stand in another order, which a merge carries over. */
  hasMoves: boolean
}

/**
 * The revision that both sides shared, and which of them no longer follow it: they restored a backup from
 * before it, or made another branch primary.
 */
export type GoneBack = {
  readonly from: string
  readonly local: boolean
  readonly remote: boolean
}

export type RemoteMove = {
  readonly folder_id?: number | null
  readonly type_id?: number | null
  readonly position?: number | null
}

/** A document that both sides still hold and that the other computer changed. */
export type DocumentPlan = {
  readonly ownerType: DocumentKind
  readonly uuid: string
  readonly localId: number
  readonly remoteId: number
  readonly projectId: number
  readonly remoteContentChanged: boolean
  /** It has revisions there that this computer lacks, even if its text is as it was. */
  readonly remoteHistoryChanged: boolean
  readonly goneBack: GoneBack | null
  /** One side put it in the trash while the other wrote in it. */
  readonly staysOutOfTrash: boolean
  /** In seconds. */
  readonly remoteSoftDeleteAt: number | null
  readonly remoteRename: string | null
  readonly remoteMove: RemoteMove | null
}

/** What the comparisons have found so far; each adds to it. */
export type Findings = {
  readonly local: SideFindings
  readonly remote: SideFindings
  /** The other computer changed something that a merge of documents would lose. */
  remoteStructured: boolean
  newDocumentsOnRemote: boolean
  deleteConflict: boolean
  readonly documents: DocumentPlan[]
}

const noChanges = (): SideFindings => ({
  edited: new Map(),
  created: new Map(),
  deleted: new Map(),
  hasStructuredChanges: false,
  hasMoves: false,
})

export const noFindings = (): Findings => ({
  local: noChanges(),
  remote: noChanges(),
  remoteStructured: false,
  newDocumentsOnRemote: false,
  deleteConflict: false,
  documents: [],
})

export const SIDES = ['local', 'remote'] as const

export const mapThreeWay = <From, To>(
  { base, local, remote }: ThreeWay<From>,
  map: (value: From) => To,
): ThreeWay<To> => ({ base: map(base), local: map(local), remote: map(remote) })
