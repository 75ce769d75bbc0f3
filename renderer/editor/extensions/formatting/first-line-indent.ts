/*
 * Shows first lines as indented or flush through CSS classes on decorations; the stored text
 * changes only when a command writes a paragraph's `firstLineIndent`. The plugin state holds the
 * settings in force and the decorations made from them. New settings arrive as transaction meta
 * and renew everything, while edits renew only the ranges they touch. Decorations, the step
 * command and the empty paragraph at the caret all ask `isIndented`, so they follow the same rule.
 * Where the style sheet already indents top-level paragraphs, only the exceptions are decorated.
 */
import { normalizeDropCapLines } from '@shared/typography/drop-cap'
import {
  type BlockSummary,
  canIndentInContext,
  normalizeParagraphIndentStyle,
  shouldIndentFirstLine,
} from '@shared/typography/first-line-indent'
import {
  INDENT_FIRST_LINE_CLASS,
  type ParagraphIndentStyle,
} from '@shared/typography/paragraph-indent-types'
import { type Editor, Extension } from '@tiptap/core'
import type { Node } from '@tiptap/pm/model'
import { type EditorState, Plugin, PluginKey, type Transaction } from '@tiptap/pm/state'
import { ReplaceAroundStep } from '@tiptap/pm/transform'
import { Decoration, DecorationSet } from '@tiptap/pm/view'
import type { ParagraphIndent } from '../../host/editor-props'
import { setBlockAttributes } from '../blocks/block-attributes'
import { changedRanges, type DocumentRange, wholeBlocks } from '../blocks/changed-ranges'
import { type PlacedNode, selectedBlocks } from '../blocks/selected-blocks'

declare module '@tiptap/core' {
  interface Commands<ReturnType> {
    firstLineIndent: {
      /** `null` lets the writer's general setting decide again. */
      setFirstLineIndent: (style: ParagraphIndentStyle | null) => ReturnType
      stepFirstLineIndent: (step: 'in' | 'out') => ReturnType
      setParagraphIndentSettings: (settings: ParagraphIndent) => ReturnType
    }
  }
}

/**
 * The two belong together: the decorations hold only for the settings beside them, so both are
 * replaced at once when the settings change.
 */
type IndentState = { readonly settings: ParagraphIndent; readonly decorations: DecorationSet }

/**
 * For a paragraph that the style sheet would indent although its own choice, its alignment or its
 * place says otherwise.
 */
const NOT_INDENTED_CLASS = 'no-first-line-indent'
const INDENTED_BY_DEFAULT_CLASS = 'paragraph-indent-default'

const indentKey = new PluginKey<IndentState>('firstLineIndent')

/** Indents the first lines of paragraphs by the writer's rule, or by the paragraph's own choice. */
export const FirstLineIndent = Extension.create<ParagraphIndent>({
  name: 'firstLineIndent',

  addOptions: () => ({ rule: 'none', defaultTextAlign: 'left' }),

  addCommands() {
    return {
      setFirstLineIndent: style => setOnTargets(() => normalizeParagraphIndentStyle(style)),
      stepFirstLineIndent: step =>
        setOnTargets((target, state) => stepIndent(step, isIndentedByRule(target, state))),
      setParagraphIndentSettings:
        settings =>
        ({ tr }) => {
          // `apply` looks for the settings under this key. They are not part of the text, so undo
          // must not stop at them.
          tr.setMeta(indentKey, settings).setMeta('addToHistory', false)
          return true
        },
    }
  },

  addProseMirrorPlugins() {
    return [firstLineIndentPlugin(this.options)]
  },
})

type Value = (target: PlacedNode, state: EditorState) => ParagraphIndentStyle | null

const setOnTargets =
  (styleFor: Value) =>
  ({ tr, state, dispatch }: { tr: Transaction; state: EditorState; dispatch: unknown }) => {
    // Positions are gathered before anything is written; changing attributes leaves node sizes
    // alone, so they stay valid for the whole batch.
    const targets = firstLineIndentTargets(state)
    if (!dispatch) return targets.length > 0
    const changes = targets.flatMap(target => {
      const firstLineIndent = styleFor(target, state)
      // or a second Tab would be a step to undo that changes nothing
      const isSame = firstLineIndent === target.node.attrs.firstLineIndent
      return isSame ? [] : [[target.position, { firstLineIndent }] as const]
    })
    // The map may be empty when each target already has the value. The command still answers true,
    // because it did apply here.
    setBlockAttributes(tr, new Map(changes))
    return targets.length > 0
  }

/**
 * `isIndented` tells what the rule alone would do, and a choice is stored only where it departs
 * from that. Under 'book' the first paragraph is flush: 'in' stores 'indent', and 'out' afterwards
 * stores null, which is flush again by the rule. For the second paragraph, which the rule indents,
 * 'out' stores 'flush' and 'in' stores null.
 */
function stepIndent(step: 'in' | 'out', isIndented: boolean): ParagraphIndentStyle | null {
  if (step === 'in') return isIndented ? null : 'indent'
  return isIndented ? 'flush' : null
}

/**
 * Paragraphs of the selection whose parent and alignment allow an indent. `firstOnly` serves
 * callers that need to know only whether there is one.
 */
export function firstLineIndentTargets(state: EditorState, firstOnly = false): PlacedNode[] {
  const { defaultTextAlign } = paragraphIndentOf(state)
  return selectedBlocks(state, {
    firstOnly,
    isWanted: ({ type, attrs }, parent) =>
      type.name === 'paragraph' &&
      canIndentInContext({
        parentType: parent.type.name,
        textAlign: attrs.textAlign,
        defaultTextAlign,
      }),
  })
}

/** What menus show of the indent: whether one can be chosen here, and which one is. */
export function getFirstLineIndentState({ state }: Pick<Editor, 'state'>) {
  // The choice shown is that of the paragraph where the selection starts, while `canOverride`
  // looks through the selection for a paragraph that qualifies.
  const { parent } = state.selection.$from
  const isParagraph = parent.type.name === 'paragraph'
  return {
    canOverride: firstLineIndentTargets(state, true).length > 0,
    override: isParagraph ? normalizeParagraphIndentStyle(parent.attrs.firstLineIndent) : null,
  }
}

/**
 * The fallback repeats the extension's default options, for a state that lacks the plugin.
 */
export const paragraphIndentOf = (state: EditorState): ParagraphIndent =>
  indentKey.getState(state)?.settings ?? { rule: 'none', defaultTextAlign: 'left' }

function isIndentedByRule({ position }: PlacedNode, state: EditorState): boolean {
  const place = state.doc.resolve(position)
  // The paragraph's own choice is wiped to learn what the rule says without it, and it counts as
  // filled so that the command works before the first letter is typed.
  const block = { ...summarize(place.nodeAfter!), firstLineIndent: null, isEmpty: false }
  return isIndented(block, place.nodeBefore, place.parent, paragraphIndentOf(state))
}

function firstLineIndentPlugin(initial: ParagraphIndent) {
  return new Plugin<IndentState>({
    key: indentKey,
    state: {
      init: (_config, { doc }) => ({ settings: initial, decorations: decorateAll(doc, initial) }),
      apply(transaction, state) {
        // Compared by identity below: a new object with equal values decorates the whole document
        // again.
        const settings: ParagraphIndent = transaction.getMeta(indentKey) ?? state.settings
        if (settings !== state.settings) {
          return { settings, decorations: decorateAll(transaction.doc, settings) }
        }
        // A moved caret changes no stored decoration, so the same state object can be kept.
        if (!transaction.docChanged) return state
        return { settings, decorations: update(state, transaction) }
      },
    },
    props: {
      attributes: (state): Record<string, string> =>
        isDefault(paragraphIndentOf(state)) ? { class: INDENTED_BY_DEFAULT_CLASS } : {},
      decorations(state) {
        const { settings, decorations } = indentKey.getState(state)!
        // Made anew on each call and never stored, because it depends on the selection and has to
        // vanish when the caret leaves.
        const caret = decorateEmptyParagraphAtCaret(state, settings)
        return caret ? decorations.add(state.doc, [caret]) : decorations
      },
    },
  })
}

/** Whether the style sheet indents top-level paragraphs, so that only the others need a mark. */
const isDefault = ({ rule, defaultTextAlign }: ParagraphIndent) =>
  rule !== 'none' && defaultTextAlign !== 'center' && defaultTextAlign !== 'right'

const decorateAll = (doc: Node, settings: ParagraphIndent) =>
  DecorationSet.create(doc, decorateRange(doc, { from: 0, to: doc.content.size }, settings))

function update({ settings, decorations }: IndentState, transaction: Transaction): DecorationSet {
  const { doc } = transaction
  let updated = decorations.map(transaction.mapping, doc)
  for (const changed of touchedRanges(transaction)) {
    const { from, to } = wholeBlocks(doc, changed)
    // What follows may be indented only because of what stands before it.
    const range = { from, to: to + (doc.resolve(to).nodeAfter?.nodeSize ?? 0) }
    // those that only touch the range belong to its neighbours
    const old = updated
      .find(range.from, range.to)
      .filter(each => each.from >= range.from && each.to <= range.to)
    // Old marks in the range are removed before the new ones are added; otherwise a paragraph
    // could carry both classes, or the same one twice.
    const renewed = decorateRange(doc, range, settings)
    if (old.length > 0) updated = updated.remove(old)
    if (renewed.length > 0) updated = updated.add(doc, renewed)
  }
  return updated
}

/** Where a list or a quote comes or goes only its ends change, but all between them stands elsewhere. */
function touchedRanges(transaction: Transaction): DocumentRange[] {
  const ranges = changedRanges(transaction)
  // When five quoted paragraphs are lifted out, the steps touch only the edges of the quote, yet
  // the third paragraph now stands at the top level, where other marks are needed. One range from
  // the first change to the last takes in the middle; this relies on the ranges being in document
  // order.
  const isRewrapped = transaction.steps.some(step => step instanceof ReplaceAroundStep)
  return isRewrapped && ranges[0] ? [{ from: ranges[0].from, to: ranges.at(-1)!.to }] : ranges
}

function decorateRange(doc: Node, { from, to }: DocumentRange, settings: ParagraphIndent) {
  const decorations: Decoration[] = []
  doc.nodesBetween(from, to, (node, position, parent, index) => {
    if (!node.isTextblock) return true
    // An empty paragraph gets no mark here; the one with the caret is handled by
    // `decorateEmptyParagraphAtCaret`.
    if (node.type.name !== 'paragraph' || node.content.size === 0 || !parent) return false
    // Taken from the parent, not from the range, so the first paragraph of a partial update still
    // sees what stands before it.
    const previous = index > 0 ? parent.child(index - 1) : null
    const decoration = decorate(
      position,
      node,
      isIndented(summarize(node), previous, parent, settings),
      parent === doc && isDefault(settings),
    )
    if (decoration) decorations.push(decoration)
    return false
  })
  return decorations
}

/** Indents the caret in an empty paragraph as its first letter will be. */
function decorateEmptyParagraphAtCaret({ doc, selection }: EditorState, settings: ParagraphIndent) {
  const { $from, empty } = selection
  const { parent: paragraph, depth } = $from
  if (!empty || paragraph.type.name !== 'paragraph' || paragraph.content.size > 0) return null
  const parent = $from.node(depth - 1)
  const position = $from.before()
  // Counted as filled, so the caret does not jump when the first letter arrives and
  // `decorateRange` takes over.
  const block = { ...summarize(paragraph), isEmpty: false }
  const indented = isIndented(block, doc.resolve(position).nodeBefore, parent, settings)
  return decorate(position, paragraph, indented, parent === doc && isDefault(settings))
}

function decorate(position: number, node: Node, indented: boolean, isIndentedAnyway: boolean) {
  // No class is needed where the style sheet already gives the right look. With rule 'all' and
  // text aligned left, a plain top-level paragraph gets none, a centred one gets
  // 'no-first-line-indent', and one in a quote, which the style sheet leaves alone, gets
  // 'indent-first-line'.
  if (indented === isIndentedAnyway) return null
  const className = indented ? INDENT_FIRST_LINE_CLASS : NOT_INDENTED_CLASS
  return Decoration.node(position, position + node.nodeSize, { class: className })
}

/**
 * `previous` is null for the first child of its parent. The neighbour is summarized in the same
 * way as the block, so the shared rule sees no editor nodes.
 */
function isIndented(
  block: BlockSummary,
  previous: Node | null,
  parent: Node,
  { rule, defaultTextAlign }: ParagraphIndent,
): boolean {
  return shouldIndentFirstLine({
    block,
    previousSibling: previous && summarize(previous),
    parentType: parent.type.name,
    rule,
    defaultTextAlign,
  })
}

/**
 * Works for blocks of other types as well: where a node type has no such attribute, `textAlign`
 * becomes null instead of undefined.
 */
const summarize = ({ type, content, attrs }: Node): BlockSummary => ({
  type: type.name,
  isEmpty: content.size === 0,
  textAlign: attrs.textAlign ?? null,
  firstLineIndent: normalizeParagraphIndentStyle(attrs.firstLineIndent),
  hasDropCap: normalizeDropCapLines(attrs.dropCapLines) !== null,
})
