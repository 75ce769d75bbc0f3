import { createDocument, Extension } from '@tiptap/core'
import { type Attrs, type Node, Slice } from '@tiptap/pm/model'
import { type EditorState, Plugin, PluginKey, type Transaction } from '@tiptap/pm/state'
import { Mapping, Transform } from '@tiptap/pm/transform'
import { markProgramEdit } from '../program-edit'
import { setBlockAttributes } from './block-attributes'
import { changedRanges, type DocumentRange, rangesBefore, rangesChangedBy } from './changed-ranges'
import { withoutIdentity } from './copied-content'
import type { PlacedNode } from './selected-blocks'

type Options = {
  readonly createId: () => string
  readonly isAnchorableBlock: (node: Node) => boolean
}

/** How many blocks of the document carry each id. */
type IdCounts = ReadonlyMap<string, number>

const identityKey = new PluginKey<IdCounts>('blockIdentity')

/** Gives every block a unique id for notes, revisions and branches, without an undo step or a save. */
export const BlockIdentity = Extension.create<Options>({
  name: 'blockIdentity',

  addOptions: () => ({
    createId: () => crypto.randomUUID(),
    isAnchorableBlock: ({ type }) => type.isBlock && 'blockId' in (type.spec.attrs ?? {}),
  }),

  // before the first render: a block that gets its id later is rendered twice
  onBeforeCreate() {
    const { schema, options } = this.editor
    const opened = new Transform(createDocument(options.content, schema, options.parseOptions))
    assignMissingBlockIds(opened, this.options)
    // Tiptap accepts a document node, though its types don't say so; JSON would be parsed once more
    Object.assign(options, { content: opened.doc })
  },

  addProseMirrorPlugins() {
    return [blockIdentityPlugin(this.options)]
  },
})

function blockIdentityPlugin(options: Options) {
  // Content that moves keeps its ids; a copy is something new.
  let isMoving = false
  const setMoving = (moving: boolean) => () => {
    isMoving = moving
    return false
  }
  return new Plugin<IdCounts>({
    key: identityKey,
    state: {
      init: (_config, { doc }) => countIds(doc, options),
      apply: (transaction, counts) =>
        transaction.docChanged ? recountIds(counts, transaction, options) : counts,
    },
    appendTransaction(transactions, oldState, newState) {
      const isEdit = transactions.some(each => each.docChanged && !each.getMeta(identityKey))
      if (!isEdit) return null
      const { tr } = newState
      settleIds(tr, { transactions, oldState, newState, options })
      // every step clears the stored marks, such as italics that continue after Enter
      return tr.docChanged ? markUpkeep(tr).setStoredMarks(newState.storedMarks) : null
    },
    props: {
      handleDOMEvents: {
        cut: setMoving(true),
        dragstart: setMoving(true),
        copy: setMoving(false),
      },
      transformCopied(slice, { dragging }) {
        if (!isMoving && !dragging)
          return new Slice(withoutIdentity(slice.content), slice.openStart, slice.openEnd)
        isMoving = false
        return slice
      },
    },
  })
}

/** Marks a change whose blocks have the ids that they shall keep. */
export const markUpkeep = (transaction: Transaction) =>
  markProgramEdit(transaction).setMeta(identityKey, true).setMeta('addToHistory', false)

/** Corrects the block ids of a document that was just opened. */
function assignMissingBlockIds(opened: Transform, { createId, isAnchorableBlock }: Options): void {
  const kept = new Set<string>()
  const ids = new Map<number, Attrs>()
  opened.doc.descendants((node, position) => {
    if (!isAnchorableBlock(node)) return
    const id = idOf(node)
    if (id && !kept.has(id)) kept.add(id)
    else ids.set(position, { blockId: createId() })
  })
  setBlockAttributes(opened, ids)
}

type Change = {
  readonly transactions: readonly Transaction[]
  readonly oldState: EditorState
  readonly newState: EditorState
  readonly options: Options
}

/** A paragraph's id goes with its first letter. Of blocks without one that share an id, the first keeps it. */
function settleIds(tr: Transaction, { transactions, oldState, newState, options }: Change): void {
  const { createId, isAnchorableBlock } = options
  const mapping = new Mapping(transactions.flatMap(({ mapping }) => mapping.maps))
  const ranges = rangesChangedBy(transactions)
  const blocks = blocksWithin(newState.doc, ranges, isAnchorableBlock)
  const former = blocksWithin(oldState.doc, rangesBefore(ranges, mapping), isAnchorableBlock)
  if (hasSameIds(former, blocks)) return

  const byLetter = followFirstLetters(former, mapping, newState.doc)
  const given = new Set(byLetter.values())
  const counts = identityKey.getState(newState)!
  const left = new Map<string, number>()
  const ids = new Map<number, Attrs>()
  for (const { node, position } of blocks.toReversed()) {
    const id = idOf(node) ?? ''
    const own = byLetter.get(position)
    const count = left.get(id) ?? counts.get(id) ?? 0
    if (own ? own === id : count === 1 && !given.has(id)) continue
    left.set(id, count - 1)
    ids.set(position, { blockId: own ?? createId() })
  }
  setBlockAttributes(tr, ids)
}

/** Most keys change neither the ids of the blocks nor their order. */
const hasSameIds = (former: readonly PlacedNode[], blocks: readonly PlacedNode[]) =>
  former.length === blocks.length &&
  former.every(({ node }, at) => idOf(node) !== null && idOf(node) === idOf(blocks[at]!.node))

/** The ids of paragraphs, by the position of the block that now begins with their first letter. */
function followFirstLetters(
  former: readonly PlacedNode[],
  mapping: Mapping,
  doc: Node,
): ReadonlyMap<number, string> {
  const ids = new Map<number, string>()
  for (const { node, position } of former) {
    const id = idOf(node)
    const letter = mapping.mapResult(position + 1)
    if (!id || !node.isTextblock || node.childCount === 0 || letter.deletedAfter) continue
    const place = doc.resolve(letter.pos)
    if (place.parentOffset === 0) ids.set(place.before(), id)
  }
  return ids
}

function blocksWithin(
  doc: Node,
  ranges: readonly DocumentRange[],
  isWanted: Options['isAnchorableBlock'],
): PlacedNode[] {
  const blocks = new Map<number, Node>()
  for (const { from, to } of ranges) {
    doc.nodesBetween(from, to, (node, position) => {
      if (isWanted(node)) blocks.set(position, node)
      return !node.isTextblock
    })
  }
  return [...blocks].map(([position, node]) => ({ position, node }))
}

const idOf = ({ attrs }: Node): string | null =>
  typeof attrs.blockId === 'string' && attrs.blockId !== '' ? attrs.blockId : null

const countIds = (doc: Node, { isAnchorableBlock }: Options): IdCounts =>
  addIds(new Map(), doc, [{ from: 0, to: doc.content.size }], isAnchorableBlock, 1)

function recountIds(counts: IdCounts, transaction: Transaction, options: Options): IdCounts {
  const { isAnchorableBlock } = options
  const change = new Map<string, number>()
  const ranges = changedRanges(transaction)
  const before = rangesBefore(ranges, transaction.mapping)
  addIds(change, transaction.before, before, isAnchorableBlock, -1)
  addIds(change, transaction.doc, ranges, isAnchorableBlock, 1)
  const changed = [...change].filter(([, difference]) => difference !== 0)
  if (changed.length === 0) return counts
  const updated = new Map(counts)
  for (const [id, difference] of changed) {
    const count = (updated.get(id) ?? 0) + difference
    if (count > 0) updated.set(id, count)
    else updated.delete(id)
  }
  return updated
}

function addIds(
  counts: Map<string, number>,
  doc: Node,
  ranges: readonly DocumentRange[],
  isWanted: Options['isAnchorableBlock'],
  difference: 1 | -1,
): Map<string, number> {
  for (const { node } of blocksWithin(doc, ranges, isWanted)) {
    const id = idOf(node)
    if (id) counts.set(id, (counts.get(id) ?? 0) + difference)
  }
  return counts
}
