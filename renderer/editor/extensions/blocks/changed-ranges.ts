import type { Node } from '@tiptap/pm/model'
import { Mapping, type Step, type StepMap, type Transform } from '@tiptap/pm/transform'

export type DocumentRange = { readonly from: number; readonly to: number }

type Change = Pick<Transform, 'steps' | 'mapping' | 'before' | 'doc'>

/** With more steps than this, following each through all later ones takes longer than comparing. */
const MANY_STEPS = 100

/** Where a change has touched the new document, in order and without overlaps. */
export function changedRanges({ steps, mapping, before, doc }: Change): DocumentRange[] {
  if (steps.length > MANY_STEPS) return differingRange(before, doc)
  const ranges = steps.flatMap((step, index) => {
    const later = mapping.slice(index + 1)
    return rangesOfStep(step, mapping.maps[index]!).map(({ from, to }) => ({
      from: later.map(from, -1),
      to: later.map(to, 1),
    }))
  })
  return mergeRanges(ranges)
}

/** The same for changes that have followed one another; at least one. */
export function rangesChangedBy(changes: readonly Transform[]): DocumentRange[] {
  return changedRanges({
    steps: changes.flatMap(({ steps }) => steps),
    mapping: new Mapping(changes.flatMap(({ mapping }) => mapping.maps)),
    before: changes[0]!.before,
    doc: changes.at(-1)!.doc,
  })
}

/** What stood in the old document where these ranges are now. */
export function rangesBefore(ranges: readonly DocumentRange[], mapping: Mapping): DocumentRange[] {
  const back = mapping.invert()
  return ranges.map(({ from, to }) => ({ from: back.map(from, -1), to: back.map(to, 1) }))
}

export function mergeRanges(ranges: readonly DocumentRange[]): DocumentRange[] {
  const merged: { from: number; to: number }[] = []
  for (const { from, to } of [...ranges].sort((a, b) => a.from - b.from)) {
    const last = merged.at(-1)
    if (last && from <= last.to) last.to = Math.max(last.to, to)
    else merged.push({ from, to })
  }
  return merged
}

function differingRange(before: Node, after: Node): DocumentRange[] {
  const from = before.content.findDiffStart(after.content)
  if (from === null) return []
  return [{ from, to: Math.max(from, before.content.findDiffEnd(after.content)!.b) }]
}

/** The range made as long as the top-level blocks that it touches. */
export function wholeBlocks(doc: Node, { from, to }: DocumentRange): DocumentRange {
  const start = doc.resolve(from)
  const end = doc.resolve(to)
  return {
    from: start.depth > 0 ? start.before(1) : from,
    to: end.depth > 0 ? end.after(1) : to,
  }
}

/** Steps that set marks or attributes move nothing, so their map says nothing. */
function rangesOfStep(step: Step, map: StepMap): DocumentRange[] {
  const ranges: DocumentRange[] = []
  map.forEach((_oldStart, _oldEnd, from, to) => void ranges.push({ from, to }))
  if (ranges.length > 0) return ranges
  const { pos, from = pos, to = pos + 1 } = step as Step & Record<'pos' | 'from' | 'to', number>
  return from === undefined ? [] : [{ from, to }]
}
