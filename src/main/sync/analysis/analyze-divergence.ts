import type { SqliteConnection } from '@main/db/open-database'
import type { SideChanges } from '@shared/sync/snapshot-records'
import type { DivergenceSummary } from '@shared/sync/sync-status'
import { readSchemaVersion } from '../format/database-facts'
import { compareDocuments } from './compare-documents'
import { compareHistory } from './compare-history'
import { compareStructuredTables, compareTable } from './compare-tables'
import {
  type DocumentPlan,
  type Findings,
  noFindings,
  type SideFindings,
  type ThreeWay,
} from './findings'
import { createNamer, type Namer } from './name-chapters'

/** A merge goes on with one computer's database, and carries the other's document edits into it. */
export type DocumentMerge = {
  readonly keeps: 'local' | 'remote'
  /** `local` in their names is the database that the merge goes on with. */
  readonly documents: readonly DocumentPlan[]
}

export type DivergenceAnalysis = {
  /** Null when either way would lose something that one side did. */
  readonly merge: DocumentMerge | null
  readonly summary: DivergenceSummary
}

const MAX_NAMED = 4
const MAX_NAME_LENGTH = 100

/**
 * What each side did since the common ancestor. A merge loses what the carried side did beside its
 * documents: a new scene, a tag, a lock. Where this computer can't take the other's edits for that
 * reason, the other version may still be able to take the edits made here.
 *
 * Against an ancestor that is older than the last one (`isCertain` is false), a change that one side
 * took back reads as the other's. Then only texts are merged, which have a history of their own.
 */
export function analyzeDivergence(
  databases: ThreeWay<SqliteConnection>,
  isCertain: boolean,
): DivergenceAnalysis {
  const { base, local, remote } = databases
  const findings = compareAll(databases)
  const planFrom = (found: Findings, keeps: DocumentMerge['keeps']): DocumentMerge | null => {
    const { documents } = found
    const isCarried = canCarryDocuments(found) && (isCertain || documents.every(changesOnlyText))
    return isCarried ? { keeps, documents } : null
  }
  const hasOneSchema = readSchemaVersion(local) === readSchemaVersion(remote)
  const merge =
    planFrom(findings, 'local') ??
    (hasOneSchema ? planFrom(compareAll({ base, local: remote, remote: local }), 'remote') : null)
  return {
    merge,
    summary: summarize(findings, gravestReason(findings), createNamer([local, remote])),
  }
}

function compareAll(databases: ThreeWay<SqliteConnection>): Findings {
  const { base, local, remote } = databases
  const findings = noFindings()
  // a book is named before its chapters
  compareTable(databases, 'projects', findings)
  compareDocuments(databases, 'segment', findings)
  compareDocuments(databases, 'concept', findings)
  compareStructuredTables(databases, findings)
  compareHistory(base, local, remote, findings.local)
  compareHistory(base, remote, local, findings.remote)
  findings.remoteStructured ||= findings.remote.hasStructuredChanges
  return findings
}

const canCarryDocuments = ({ remoteStructured, newDocumentsOnRemote, deleteConflict }: Findings) =>
  !remoteStructured && !newDocumentsOnRemote && !deleteConflict

const changesOnlyText = (plan: DocumentPlan) =>
  plan.remoteSoftDeleteAt === null &&
  !plan.staysOutOfTrash &&
  plan.remoteRename === null &&
  plan.remoteMove === null

export const unanalyzedDivergence = (reason: DivergenceSummary['reason']) =>
  summarize(noFindings(), reason, ([, name]) => name)

function gravestReason({ deleteConflict, newDocumentsOnRemote, remoteStructured }: Findings) {
  if (deleteConflict) return 'delete-conflict'
  return newDocumentsOnRemote && !remoteStructured ? 'new-documents' : 'structured-changes'
}

const summarize = (
  findings: Findings,
  reason: DivergenceSummary['reason'],
  nameOf: Namer,
): DivergenceSummary => ({
  thisComputer: toSideSummary(findings.local, nameOf),
  otherComputer: toSideSummary(findings.remote, nameOf),
  reason,
})

function toSideSummary(found: SideFindings, nameOf: Namer): SideChanges {
  const nameFirst = (names: ReadonlyMap<string, string>) => ({
    names: [...names].slice(0, MAX_NAMED).map(item => nameOf(item).slice(0, MAX_NAME_LENGTH)),
    count: names.size,
  })
  return {
    edited: nameFirst(found.edited),
    created: nameFirst(found.created),
    deleted: nameFirst(found.deleted),
    hasStructuredChanges: found.hasStructuredChanges || found.hasMoves,
  }
}
