import { createDocument, Extension } from '@tiptap/core'
import { type Attrs, type Node, Slice } from '@tiptap/pm/model'
import { type EditorState, Plugin, PluginKey, type Transaction } from '@tiptap/pm/state'
import { Transform } from '@tiptap/pm/transform'
import { markProgramEdit } from '../program-edit'
import { setBlockAttributes } from './block-attributes'
import { changedRanges, type DocumentRange, rangesChangedBy } from './changed-ranges'
import { withoutIdentity } from './copied-content'
import { blockAroundSelection, type PlacedNode } from './selected-blocks'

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
  const { doc } = opened
  const keepers = new Map<string, Node>()
  doc.descendants(node => {
    const id = isAnchorableBlock(node) && idOf(node)
    if (!id) return
    const keeper = keepers.get(id)
    if (!keeper || (claimedId(node) === id && claimedId(keeper) !== id)) keepers.set(id, node)
  })
  // The same node object may stand at two places.
  const kept = new Set<string>()
  const ids = new Map<number, Attrs>()
  doc.descendants((node, position) => {
    if (!isAnchorableBlock(node)) return
    const id = idOf(node)
    if (id && keepers.get(id) === node && !kept.has(id)) kept.add(id)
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

function settleIds(tr: Transaction, { transactions, oldState, newState, options }: Change): void {
  const { createId, isAnchorableBlock } = options
  const counts = identityKey.getState(newState)!
  const blocks = blocksWithin(newState.doc, rangesChangedBy(transactions), isAnchorableBlock)
  const settled = new Set<number>()
  const ids = new Map<number, Attrs>()
  const setId = ({ position }: PlacedNode, id: string) => {
    settled.add(position)
    ids.set(position, { blockId: id })
  }

  // An emptied block that was replaced by a new one goes on as the same block.
  const isCut = transactions.some(each => each.getMeta('uiEvent') === 'cut')
  const cutFrom = isCut ? blockAroundSelection(oldState, isAnchorableBlock) : undefined
  const cutId = cutFrom && idOf(cutFrom.node)
  const caretBlock = isCut ? blockAroundSelection(newState, isAnchorableBlock) : undefined
  if (cutId && caretBlock && !idOf(caretBlock.node) && !counts.has(cutId)) {
    setId(caretBlock, cutId)
  }

  // Notes name the block they are pinned to, so the block follows its notes.
  for (const block of blocks) {
    const claimed = claimedId(block.node)
    if (!claimed || settled.has(block.position)) continue
    settled.add(block.position)
    const others = (counts.get(claimed) ?? 0) - (idOf(block.node) === claimed ? 1 : 0)
    if (others > 0) {
      for (const other of blocksWithId(newState.doc, claimed, isAnchorableBlock)) {
        if (other.position !== block.position) setId(other, createId())
      }
    }
    if (idOf(block.node) !== claimed) setId(block, claimed)
  }

  const unsettled = blocks.filter(({ position }) => !settled.has(position))
  for (const block of unsettled) if (!idOf(block.node)) setId(block, createId())
  // If several blocks have one id, the first keeps it.
  const left = new Map<string, number>()
  for (const block of unsettled.toReversed()) {
    const id = idOf(block.node) ?? ''
    const count = left.get(id) ?? counts.get(id) ?? 0
    if (count <= 1) continue
    left.set(id, count - 1)
    setId(block, createId())
  }
  setBlockAttributes(tr, ids)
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

const blocksWithId = (doc: Node, id: string, isWanted: Options['isAnchorableBlock']) =>
  blocksWithin(
    doc,
    [{ from: 0, to: doc.content.size }],
    node => isWanted(node) && idOf(node) === id,
  )

const idOf = ({ attrs }: Node): string | null =>
  typeof attrs.blockId === 'string' && attrs.blockId !== '' ? attrs.blockId : null

/** The block id that the notes pinned to the block refer to. */
function claimedId(block: Node): string | null {
  if (!block.isTextblock) return null
  for (let index = 0; index < block.childCount; index += 1) {
    const anchor = block.child(index).marks.find(({ type }) => type.name === 'noteAnchor')
    if (anchor?.attrs.blockId) return anchor.attrs.blockId
  }
  return null
}

const countIds = (doc: Node, { isAnchorableBlock }: Options): IdCounts =>
  addIds(new Map(), doc, [{ from: 0, to: doc.content.size }], isAnchorableBlock, 1)

function recountIds(counts: IdCounts, transaction: Transaction, options: Options): IdCounts {
  const { isAnchorableBlock } = options
  const back = transaction.mapping.invert()
  const change = new Map<string, number>()
  const ranges = changedRanges(transaction)
  const before = ranges.map(({ from, to }) => ({ from: back.map(from, -1), to: back.map(to, 1) }))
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
