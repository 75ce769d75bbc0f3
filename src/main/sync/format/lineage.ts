import type {
  SetAsideLine,
  SnapshotHandoff,
  SnapshotLine,
  SnapshotReference,
  SnapshotTip,
  SyncWorkspaceState,
} from '@shared/sync/snapshot-records'
import type { ChosenVersion } from '@shared/sync/sync-status'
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

const toHandoff = ({
  device,
  line: { start, position, work },
}: SnapshotPlace): SnapshotHandoff => ({
  device,
  start,
  through: position,
  ...(work !== undefined && { work }),
})

const lineKey = ({ device, start }: Pick<SnapshotHandoff, 'device' | 'start'>) =>
  `${device}\n${start}`

/** The lineage's own line, then the lines it builds on. */
const linesOf = (lineage: SnapshotLineage) => [toHandoff(lineage), ...lineage.ancestry]

export type SnapshotOrigin = Pick<SyncWorkspaceState, 'tip' | 'merged'> & {
  /** The last snapshot that this computer published, if it builds on that. */
  readonly previous: SnapshotReference | null
  /** False where it only merged what the other computers can merge as well. */
  readonly addsWork: boolean
}

/**
 * Places the next snapshot. A computer stays on its line whatever it loads in between, so an ancestry
 * names each other computer once, however often the work went back and forth.
 */
export function extendLineage(id: string, device: string, origin: SnapshotOrigin): SnapshotLineage {
  const { tip, merged, previous, addsWork } = origin
  const last = previous?.line
  const line = last
    ? { start: last.start, position: last.position + 1 }
    : { start: id, position: 1 }
  const work = addsWork ? undefined : (last?.work ?? last?.position ?? 0)
  const place = { device, line: { ...line, ...(work !== undefined && { work }) } }
  const joined = joinAncestries(place, tip, merged)
  const begunFrom = !last && tip && toHandoff(tipLineage(tip))
  const lacksStart = begunFrom && joined[0]?.through !== begunFrom.through
  return { ...place, ancestry: lacksStart ? [begunFrom, ...joined] : joined }
}

/** Every line that the tips build on, at its furthest position, but for the snapshot's own. */
function joinAncestries(
  own: SnapshotPlace,
  ...tips: readonly (SnapshotTip | null | undefined)[]
): SnapshotHandoff[] {
  const lineages = tips.flatMap(tip => (tip ? tipLineage(tip) : []))
  const joined = findFurthest(lineages.flatMap(linesOf))
  joined.delete(lineKey(toHandoff(own)))
  return putLatestFirst([...joined.values()], lineages)
}

/** Older versions begin a line at each load, and read only the first ones: the last one of each computer. */
function putLatestFirst(lines: SnapshotHandoff[], tips: readonly SnapshotPlace[]) {
  if (lines.length <= MAX_HANDOFFS) return lines
  const lastOfEach = new Map(lines.toReversed().map(line => [line.device, lineKey(line)]))
  const latest = new Set([...lastOfEach.values(), ...tips.map(tip => lineKey(toHandoff(tip)))])
  const isLatest = (line: SnapshotHandoff) => latest.has(lineKey(line))
  return [...lines.filter(isLatest), ...lines.filter(line => !isLatest(line))]
}

/** Whether an older version may have left out lines that it builds on. */
export const mayLackLines = ({ ancestry }: Pick<SnapshotLineage, 'ancestry'>) =>
  ancestry.length >= MAX_HANDOFFS

/** Adds the lines that an older version left out and that snapshots which it builds on still name. */
export function recallLines<Tip extends Pick<SnapshotLineage, 'ancestry'>>(
  tip: Tip,
  place: SnapshotPlace,
  snapshots: readonly SnapshotLineage[],
): Tip {
  if (!mayLackLines(tip)) return tip
  const lineage = { ...place, ancestry: tip.ancestry }
  const held = snapshots.filter(each => descendsFrom(lineage, each))
  const lines = findFurthest([lineage, ...held].flatMap(linesOf))
  lines.delete(lineKey(toHandoff(place)))
  if (lines.size <= tip.ancestry.length) return tip
  const others = snapshots.filter(each => !held.includes(each))
  return recallLines({ ...tip, ancestry: [...lines.values()] }, place, others)
}

/** A snapshot descends from itself. */
export const descendsFrom = (lineage: SnapshotLineage, { device, line }: SnapshotPlace): boolean =>
  linesOf(lineage).some(
    each => each.device === device && each.start === line.start && each.through >= line.position,
  )

/** Whether the snapshot builds on the place, and on nothing behind it on that line. */
export const isLatestOnLine = (lineage: SnapshotLineage, { device, line }: SnapshotPlace) =>
  furthestByLine(lineage).get(lineKey({ device, start: line.start }))?.through === line.position

/**
 * Whether everything that writers did in the other snapshot is in this one too. Computers that merge the
 * same work at the same time hold the same, though neither builds on the other.
 */
export function holdsWorkOf(lineage: SnapshotLineage, other: SnapshotLineage): boolean {
  if (descendsFrom(lineage, other)) return true
  const held = furthestByLine(lineage)
  return [...furthestByLine(other)].every(
    ([key, { through, work = through }]) => (held.get(key)?.through ?? 0) >= work,
  )
}

/** The tip, building on `merged` as well. */
export function foldIntoTip(tip: SnapshotTip, merged: SnapshotTip | undefined): SnapshotTip {
  if (!merged) return tip
  return {
    ...tip,
    ancestry: joinAncestries(tip.reference, tip, merged),
    lastRestore: joinRestores(tip, merged),
    setAside: joinSetAside(tip, merged),
  }
}

/** Where a computer stands once `next` took the place of `left`. Only work that `next` lacks has to be published. */
export const standOn = (next: SnapshotTip, left: SnapshotTip | undefined) =>
  left && holdsWorkOf(tipLineage(next), tipLineage(left))
    ? { tip: foldIntoTip(next, left) }
    : { tip: next, merged: left }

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
  decision: Pick<SetAsideLine, 'chosenOn' | 'changes'>,
): SnapshotTip {
  const kept = chosen ? furthestByLine(tipLineage(chosen)) : new Map<string, SnapshotHandoff>()
  const setAside = [...furthestByLine(tipLineage(losing))].flatMap(([key, line]) => {
    const after = kept.get(key)?.through ?? 0
    return line.through > after
      ? { device: line.device, start: line.start, after, ...decision }
      : []
  })
  return { ...losing, setAside: [...(losing.setAside ?? []), ...setAside] }
}

/** What the tip holds and the next snapshot was chosen over. */
export function listNewlySetAside(tip: SnapshotTip, next: Pick<SnapshotTip, 'setAside'>) {
  const isHeld = holdsSetAside(tipLineage(tip))
  const known = new Set(tip.setAside?.map(setAsideKey))
  return next.setAside?.filter(line => !known.has(setAsideKey(line)) && isHeld(line)) ?? []
}

/** The choice, or the restored backup, by which the next snapshot puts work of this computer aside. */
export function findChosenVersion(
  tip: SnapshotTip,
  next: SnapshotTip,
  device: string,
): ChosenVersion | null {
  const line = listNewlySetAside(tip, next).find(each => each.device === device)
  if (line) return { device: line.chosenOn, restoredFrom: null, putsAside: line.changes ?? null }
  return findChosenRestore(tip, next)
}

export function findChosenRestore(tip: SnapshotTip, next: SnapshotTip): ChosenVersion | null {
  const restore = findNewRestore(tip, next)
  return restore
    ? { device: restore.device, restoredFrom: restore.restoredFrom, putsAside: null }
    : null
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

const furthestByLine = (lineage: SnapshotLineage) => findFurthest(linesOf(lineage))

function findFurthest(lines: readonly SnapshotHandoff[]): Map<string, SnapshotHandoff> {
  const furthest = new Map<string, SnapshotHandoff>()
  for (const line of lines) {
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
