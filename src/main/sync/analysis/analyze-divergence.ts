import type { SqliteConnection } from '@main/db/open-database'
import type { DivergenceSide, DivergenceSummary } from '@shared/sync/sync-status'
import { compareDocuments } from './compare-documents'
import { hasUnmergedHistoryChanges } from './compare-history'
import { compareStructuredTables } from './compare-tables'
import {
  type DocumentPlan,
  type Findings,
  noFindings,
  type SideChanges,
  type ThreeWay,
} from './findings'

export type DivergenceAnalysis = {
  /** Carrying over the planned documents loses nothing that the other computer did. */
  readonly canMergeDocuments: boolean
  readonly documents: readonly DocumentPlan[]
  readonly importableRemoteImageUuids: readonly string[]
  readonly summary: DivergenceSummary
}

const MAX_NAMED_DOCUMENTS = 4

/**
 * What each side did since the common ancestor. Only the other computer's changes can block a merge,
 * which keeps this computer's database and adds the other's document edits to it.
 */
export function analyzeDivergence(databases: ThreeWay<SqliteConnection>): DivergenceAnalysis {
  const { base, local, remote } = databases
  const findings = noFindings()
  compareDocuments(databases, 'segment', findings)
  compareDocuments(databases, 'concept', findings)
  compareStructuredTables(databases, findings)
  findings.local.hasStructuredChanges ||= hasUnmergedHistoryChanges(base, local, remote)
  findings.remote.hasStructuredChanges ||= hasUnmergedHistoryChanges(base, remote, local)
  findings.remoteStructured ||= findings.remote.hasStructuredChanges

  const { remoteStructured, newDocumentsOnRemote, deleteConflict } = findings
  return {
    canMergeDocuments: !remoteStructured && !newDocumentsOnRemote && !deleteConflict,
    documents: findings.documents,
    importableRemoteImageUuids: findings.importableRemoteImageUuids,
    summary: summarize(findings, gravestReason(findings)),
  }
}

export const unanalyzedDivergence = (reason: DivergenceSummary['reason']) =>
  summarize(noFindings(), reason)

function gravestReason({ deleteConflict, newDocumentsOnRemote, remoteStructured }: Findings) {
  if (deleteConflict) return 'delete-conflict'
  return newDocumentsOnRemote && !remoteStructured ? 'new-documents' : 'structured-changes'
}

const summarize = (findings: Findings, reason: DivergenceSummary['reason']): DivergenceSummary => ({
  thisComputer: toSideSummary(findings.local),
  otherComputer: toSideSummary(findings.remote),
  reason,
})

const toSideSummary = ({ editedNames, ...counts }: SideChanges): DivergenceSide => ({
  editedDocuments: editedNames.slice(0, MAX_NAMED_DOCUMENTS),
  editedDocumentCount: editedNames.length,
  ...counts,
})
