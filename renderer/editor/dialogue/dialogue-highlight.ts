/*
 * Decorates speech in the editor through two plugins of the same make, one for colours and one for
 * focus. Each keeps in its state the function that decorates a block, or null while it is off,
 * together with the resulting decorations. The setters swap that function by a transaction, which
 * decorates the whole document anew. Later edits map the old decorations and rescan the touched
 * blocks, except during a composition, whose block is caught up when it ends.
 */
import { extractDialogueBlock } from '@shared/content/dialogue-attributions'
import {
  type DialogueMode,
  getDialogueHighlightRanges,
  getDialogueRanges,
} from '@shared/content/dialogue-ranges'
import { type Editor, Extension } from '@tiptap/core'
import type { Node } from '@tiptap/pm/model'
import { Plugin, PluginKey, type Transaction } from '@tiptap/pm/state'
import { Decoration, DecorationSet } from '@tiptap/pm/view'
import { afterComposition } from '../extensions/after-composition'
import { blockText } from '../extensions/blocks/block-text'
import {
  changedRanges,
  type DocumentRange,
  mergeRanges,
  wholeBlocks,
} from '../extensions/blocks/changed-ranges'
import { isSpeakerMark } from './dialogue-range'

/** The decorations of a text block whose content begins at `start`. */
type Decorate = (block: Node, start: number) => Decoration[]

type State = { readonly decorate: Decorate | null; readonly decorations: DecorationSet }

type Highlight = {
  readonly mode: DialogueMode
  /**
   * Undefined leaves the speech without a colour of its own. The answer is stored in the
   * decorations, so a changed colour needs another `setDialogueHighlight`.
   */
  readonly colorOf: (speakerConceptId: number) => string | undefined
}

const OFF: State = { decorate: null, decorations: DecorationSet.empty }

const highlightKey = new PluginKey<State>('dialogueHighlight')
const focusKey = new PluginKey<State>('conversationFocus')

/** Colours speech, in its speaker's colour where it has one. */
export const DialogueHighlight = Extension.create({
  name: 'dialogueHighlight',
  addProseMirrorPlugins: () => [decoratingPlugin(highlightKey)],
})

/** Marks the spoken lines; the style sheet fades all other text. */
export const ConversationFocus = Extension.create({
  name: 'conversationFocus',
  addProseMirrorPlugins: () => [decoratingPlugin(focusKey, 'conversation-focus')],
})

export const setDialogueHighlight = (editor: Editor, highlight: Highlight | null) =>
  decorateWith(editor, highlightKey, highlight && highlightSpeech(highlight))

export const setConversationFocus = (editor: Editor, isOn: boolean) =>
  decorateWith(editor, focusKey, isOn ? markTurns : null)

function decorateWith(editor: Editor, key: PluginKey<State>, decorate: Decorate | null): void {
  // Compares functions by identity. Switching the focus on twice does nothing the second time,
  // while each new highlight is a new function and is applied even with equal settings.
  if (editor.isDestroyed || key.getState(editor.state)?.decorate === decorate) return
  editor.view.dispatch(editor.state.tr.setMeta(key, { decorate }))
}

const highlightSpeech =
  ({ mode, colorOf }: Highlight): Decorate =>
  (block, start) =>
    getDialogueHighlightRanges(blockText(block), mode).flatMap(({ from, to }) => {
      const pieces: { from: number; to: number; color?: string }[] = []
      // Offsets count from the start of the block's content. With speech from 5 to 20 and text
      // nodes at 0 to 12 and 12 to 30 of different colours, the pieces are 5 to 12 and 12 to 20.
      block.nodesBetween(from, to, ({ marks, nodeSize }, offset) => {
        const speaker = marks.find(isSpeakerMark)
        const color = speaker && colorOf(speaker.attrs.speakerConceptId)
        const end = Math.min(to, offset + nodeSize)
        const last = pieces.at(-1)
        // Bold or other marks split the text into several nodes; neighbours of one colour are
        // joined again, so that they make a single decoration.
        if (last && last.color === color) last.to = end
        else pieces.push({ from: Math.max(from, offset), to: end, color })
      })
      return pieces.map(({ from, to, color }) => {
        const style = color && { style: `--dialogue-speaker-color: ${color}` }
        const look = { class: 'dialogue-highlight', ...style }
        // The colour is repeated in the spec, where `keyOf` reads it to tell a recoloured piece
        // from an unchanged one.
        return Decoration.inline(start + from, start + to, look, { color })
      })
    })

const markTurns: Decorate = (block, start) => {
  if (block.type.name !== 'paragraph') return []
  const { text, attributions } = extractDialogueBlock(block)
  // A line can be attributed to a speaker without being recognised as speech, so both kinds are
  // gathered before merging.
  const attributed = attributions.map(each => ({ from: each.startOffset, to: each.endOffset }))
  return mergeRanges([...getDialogueRanges(text), ...attributed]).map(({ from, to }) =>
    Decoration.inline(start + from, start + to, { class: 'conversation-focus-turn' }),
  )
}

function decoratingPlugin(key: PluginKey<State>, rootClass?: string) {
  return new Plugin<State>({
    key,
    state: {
      init: () => OFF,
      apply(tr, state) {
        const meta: { decorate?: Decorate | null; isComposed?: true } = tr.getMeta(key) ?? {}
        // Null is a value here and switches off; undefined means that the transaction does not
        // touch the setting.
        if (meta.decorate !== undefined) return decorateAll(tr.doc, meta.decorate)
        if (!state.decorate || !(tr.docChanged || meta.isComposed)) return state
        // After a composition the document no longer changes, so there are no changed ranges to go
        // by and the selection shows where the text was composed.
        const ranges = meta.isComposed ? [tr.selection] : rangesToRescan(tr)
        // Positions are moved along first, because the comparison with fresh decorations needs
        // both in the new document.
        const mapped = state.decorations.map(tr.mapping, tr.doc)
        return { ...state, decorations: redecorate(mapped, tr.doc, ranges, state.decorate) }
      },
    },
    props: {
      decorations: state => key.getState(state)?.decorations,
      // The class sits on the editor's root only while the focus is on; otherwise the style sheet
      // would have nothing to hold on to and no text fades.
      attributes: (state): Record<string, string> =>
        rootClass && key.getState(state)?.decorate ? { class: rootClass } : {},
      handleDOMEvents: afterComposition(view => {
        if (!key.getState(view.state)?.decorate) return
        view.dispatch(view.state.tr.setMeta(key, { isComposed: true }))
      }),
    },
  })
}

/**
 * While a composition runs, nothing is rescanned and the decorations are merely moved along, so
 * that its text node is left in peace.
 */
const rangesToRescan = (tr: Transaction) => (tr.getMeta('composition') ? [] : changedRanges(tr))

function decorateAll(doc: Node, decorate: Decorate | null): State {
  if (!decorate) return OFF
  const all = decorateBetween(doc, { from: 0, to: doc.content.size }, decorate)
  return { decorate, decorations: DecorationSet.create(doc, all) }
}

function redecorate(
  set: DecorationSet,
  doc: Node,
  ranges: readonly DocumentRange[],
  decorate: Decorate,
) {
  // Speech can open and close anywhere in a block, so a change of one letter calls for the whole
  // block.
  const blocks = mergeRanges(ranges.map(range => wholeBlocks(doc, range)))
  // Keep the unchanged ones: replacing thousands in a long paragraph takes 80 ms per key.
  const outdated = new Map(
    blocks.flatMap(({ from, to }) => set.find(from, to)).map(each => [keyOf(each), each]),
  )
  // `delete` tells whether the same decoration was there before. If so, it leaves the outdated
  // ones and is not added again; what remains in the map no longer applies and is removed.
  const added = blocks
    .flatMap(range => decorateBetween(doc, range, decorate))
    .filter(each => !outdated.delete(keyOf(each)))
  return set.remove([...outdated.values()]).add(doc, added)
}

const keyOf = ({ from, to, spec }: Decoration) => `${from}:${to}:${spec.color}`

function decorateBetween(doc: Node, { from, to }: DocumentRange, decorate: Decorate) {
  const decorations: Decoration[] = []
  doc.nodesBetween(from, to, (node, position) => {
    // The content of a block begins one position after the block itself. Code blocks get no
    // decorations.
    if (node.isTextblock && !node.type.spec.code) decorations.push(...decorate(node, position + 1))
    // Goes down through lists and quotes, but not into a text block, whose inline content
    // `decorate` has dealt with.
    return !node.isTextblock
  })
  return decorations
}
