import type {
  SetAsideLine,
  SnapshotHandoff,
  SnapshotLine,
  SnapshotReference,
  SnapshotTip,
  SyncWorkspaceState,
} from '@shared/sync/snapshot-records'
import { MAX_HANDOFFS } from '../common/constants'

/*
 * Whether one snapshot builds on another follows from lines and positions alone, never from clocks or
 * from the order in which files arrive.
 */

export type SnapshotPlace = { readonly device: string; readonly line: SnapshotLine }

export type SnapshotLineage = SnapshotPlace & {
  /** Newest first; the first is the handoff that the line started from. */
  readonly ancestry: SnapshotHandoff[]
}

export const tipLineage = ({ reference, ancestry }: SnapshotTip): SnapshotLineage => ({
  device: reference.device,
  line: reference.line,
  ancestry,
})

const toHandoff = ({ device, line }: SnapshotPlace): SnapshotHandoff => ({
  device,
  start: line.start,
  through: line.position,
})

const lineKey = ({ device, start }: Pick<SnapshotHandoff, 'device' | 'start'>) =>
  `${device}\n${start}`

/** The lineage's own line, then the lines it builds on. */
const linesOf = (lineage: SnapshotLineage) => [toHandoff(lineage), ...lineage.ancestry]

export function extendLineage(
  id: string,
  device: string,
  parent: SnapshotTip | null,
): SnapshotLineage {
  if (parent?.reference.device === device) {
    const { start, position } = parent.reference.line
    return { device, line: { start, position: position + 1 }, ancestry: parent.ancestry }
  }
  const ancestry = parent ? linesOf(tipLineage(parent)).slice(0, MAX_HANDOFFS) : []
  return { device, line: { start: id, position: 1 }, ancestry }
}

/** Adds the other side of a settled divergence. The first handoff stays first: pruning reads it. */
export function mergeLineage(lineage: SnapshotLineage, merged: SnapshotTip): SnapshotLineage {
  const [base, ...rest] = lineage.ancestry
  const ownLine = lineKey(toHandoff(lineage))
  const kept = new Map<string, SnapshotHandoff>()
  for (const handoff of [...linesOf(tipLineage(merged)), ...rest]) {
    const key = lineKey(handoff)
    const known = kept.get(key) ?? (base && lineKey(base) === key ? base : undefined)
    if (key !== ownLine && handoff.through > (known?.through ?? 0)) kept.set(key, handoff)
  }
  const ancestry = [...(base ? [base] : []), ...kept.values()].slice(0, MAX_HANDOFFS)
  return { device: lineage.device, line: lineage.line, ancestry }
}

/** A snapshot descends from itself. */
export const descendsFrom = (lineage: SnapshotLineage, { device, line }: SnapshotPlace): boolean =>
  linesOf(lineage).some(
    each => each.device === device && each.start === line.start && each.through >= line.position,
  )

/** The tip, building on `merged` as well. */
export function foldIntoTip(tip: SnapshotTip, merged: SnapshotTip | undefined): SnapshotTip {
  if (!merged) return tip
  const { ancestry } = mergeLineage(tipLineage(tip), merged)
  return {
    ...tip,
    ancestry,
    lastRestore: joinRestores(tip, merged),
    setAside: joinSetAside(tip, merged),
  }
}

/** The restore that the next snapshot builds on and the tip does not. */
export const findNewRestore = (
  tip: SnapshotTip,
  { lastRestore }: Pick<SnapshotTip, 'lastRestore'>,
) => (lastRestore && !descendsFrom(tipLineage(tip), lastRestore) ? lastRestore : undefined)

export const joinRestores = (tip: SnapshotTip | null, merged: SnapshotTip | undefined) =>
  (tip && merged && findNewRestore(tip, merged)) ?? tip?.lastRestore ?? merged?.lastRestore

const setAsideKey = (line: SetAsideLine) => `${line.device}\n${line.start}\n${line.after}`

/** Every later snapshot lists them too: a computer may skip the one that settled the divergence. */
export function joinSetAside(...tips: readonly (SnapshotTip | null | undefined)[]) {
  const lines = tips.flatMap(tip => tip?.setAside ?? [])
  const joined = [...new Map(lines.map(line => [setAsideKey(line), line])).values()]
  return joined.length > 0 ? joined.slice(-MAX_HANDOFFS) : undefined
}

/** The losing side of a choice, with a note of what the chosen version does not build on. */
export function withWorkSetAside(
  losing: SnapshotTip,
  chosen: SnapshotTip | null,
  chosenOn: string,
): SnapshotTip {
  const kept = chosen ? furthestByLine(tipLineage(chosen)) : new Map<string, SnapshotHandoff>()
  const setAside = [...furthestByLine(tipLineage(losing))].flatMap(([key, line]) => {
    const after = kept.get(key)?.through ?? 0
    return line.through > after ? { device: line.device, start: line.start, after, chosenOn } : []
  })
  return { ...losing, setAside: [...(losing.setAside ?? []), ...setAside] }
}

/** What the tip holds and the next snapshot was chosen over; undefined when nothing was. */
export function findNewlySetAside(tip: SnapshotTip, next: Pick<SnapshotTip, 'setAside'>) {
  const isHeld = holdsSetAside(tipLineage(tip))
  const known = new Set(tip.setAside?.map(setAsideKey))
  return next.setAside?.find(line => !known.has(setAsideKey(line)) && isHeld(line))
}

function holdsSetAside(lineage: SnapshotLineage) {
  const held = furthestByLine(lineage)
  return (line: SetAsideLine) => (held.get(lineKey(line))?.through ?? 0) > line.after
}

/**
 * The tip, unless the snapshot that takes its place builds on it. Work that was turned down here and that
 * the next snapshot holds is in use again. What was turned down there, the snapshot lists itself.
 */
export function tipLeftBehind(
  tip: SnapshotTip | null,
  next: SnapshotLineage,
): SnapshotTip | undefined {
  if (!tip || descendsFrom(next, tip.reference)) return undefined
  const isHeld = holdsSetAside(next)
  return { ...tip, setAside: tip.setAside?.filter(line => !isHeld(line)) }
}

/** The tip as pulls weigh it: a divergence settled here is not reported again before it is published. */
export function tipWithSettledDivergence(state: SyncWorkspaceState | undefined) {
  return state?.tip ? foldIntoTip(state.tip, state.merged) : (state?.merged ?? null)
}

/** The lines that both build on, each up to the position both reach, in the local order. */
export function findCommonAncestorHandoffs(
  local: SnapshotLineage,
  remote: SnapshotLineage,
): SnapshotHandoff[] {
  const remoteLines = furthestByLine(remote)
  return [...furthestByLine(local)].flatMap(([key, line]) => {
    const other = remoteLines.get(key)
    return other ? [{ ...line, through: Math.min(line.through, other.through) }] : []
  })
}

function furthestByLine(lineage: SnapshotLineage): Map<string, SnapshotHandoff> {
  const furthest = new Map<string, SnapshotHandoff>()
  for (const line of linesOf(lineage)) {
    const key = lineKey(line)
    if (line.through > (furthest.get(key)?.through ?? 0)) furthest.set(key, line)
  }
  return furthest
}

type Placed = SnapshotLineage & {
  readonly id: string
  readonly parent: SnapshotReference | null
  readonly merged?: SnapshotReference | undefined
}

/** Whether a manifest's line follows from its parent. */
export function isLineConsistent(manifest: Placed): boolean {
  const { id, device, line, parent, ancestry, merged } = manifest
  if (merged && !descendsFrom(manifest, merged)) return false
  if (parent?.device === device) {
    return line.start === parent.line.start && line.position === parent.line.position + 1
  }
  if (line.start !== id || line.position !== 1) return false
  if (!parent) return merged !== undefined || ancestry.length === 0
  const [first] = ancestry
  const expected = toHandoff(parent)
  return !!first && lineKey(first) === lineKey(expected) && first.through === expected.through
}
