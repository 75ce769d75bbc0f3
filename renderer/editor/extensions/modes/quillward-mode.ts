import { Extension } from '@tiptap/core'
import type { Node } from '@tiptap/pm/model'
import { Plugin, PluginKey, Selection, TextSelection, type Transaction } from '@tiptap/pm/state'
import { changedRanges } from '../blocks/changed-ranges'
import { isProgramEdit } from '../program-edit'

declare module '@tiptap/core' {
  interface Commands<ReturnType> {
    quillwardMode: { setQuillwardMode: (isOn: boolean) => ReturnType }
  }
}

type QuillwardState = {
  readonly enabled: boolean
  /** The furthest position that was written to; text before it is locked. */
  readonly furthestPosition: number | null
  /** The text that the last composition has inserted, and where it begins. */
  readonly composed?: { readonly id: unknown; readonly from: number }
}

const off: QuillwardState = { enabled: false, furthestPosition: null }

export const quillwardKey = new PluginKey<QuillwardState>('quillwardMode')

const BACKWARD_KEYS: readonly string[] = ['ArrowLeft', 'ArrowUp', 'Backspace', 'Home', 'PageUp']

/**
 * Forward-only writing: the caret cannot go back, and written text can't be changed. Changes by the program itself
 * are allowed, or newer text from elsewhere would be lost.
 */
export const QuillwardMode = Extension.create<{ readonly enabled: boolean }>({
  name: 'quillwardMode',
  // handles Backspace and the arrows before any other extension but the menus over the text
  priority: 1100,

  addOptions: () => ({ enabled: false }),

  addCommands() {
    return {
      setQuillwardMode:
        enabled =>
        ({ tr }) => {
          const furthestPosition = enabled ? tr.selection.from : null
          tr.setMeta(quillwardKey, { enabled, furthestPosition }).setMeta('addToHistory', false)
          return true
        },
    }
  },

  addProseMirrorPlugins() {
    return [quillwardPlugin(this.options.enabled)]
  },
})

function quillwardPlugin(isOnAtFirst: boolean) {
  return new Plugin<QuillwardState>({
    key: quillwardKey,
    state: {
      // opened with the mode on, a document is locked to its end
      init: (_config, { doc }) =>
        isOnAtFirst ? { enabled: true, furthestPosition: Selection.atEnd(doc).from } : off,
      apply: (transaction, state) =>
        transaction.getMeta(quillwardKey) ?? follow(state, transaction),
    },
    filterTransaction(transaction, state) {
      const end = endOfWritten(quillwardKey.getState(state) ?? off, transaction)
      if (end === null || !transaction.docChanged) return true
      if (isProgramEdit(transaction) || isTypedShorthand(transaction)) return true
      return !rewrites(transaction, end)
    },
    appendTransaction(transactions, _oldState, state) {
      const { furthestPosition } = quillwardKey.getState(state) ?? off
      if (furthestPosition === null || state.selection.from >= furthestPosition) return null
      // moving the caret would interrupt the composition
      if (transactions.some(compositionOf)) return null
      const place = state.doc.resolve(Math.min(furthestPosition, state.doc.content.size))
      const selection = TextSelection.near(place, -1)
      if (selection.eq(state.selection)) return null
      return state.tr.setSelection(selection).setMeta('addToHistory', false)
    },
    props: {
      handleKeyDown: (view, event) =>
        quillwardKey.getState(view.state)?.enabled === true && BACKWARD_KEYS.includes(event.key),
      handleDOMEvents: {
        beforeinput(view, event) {
          const isOn = quillwardKey.getState(view.state)?.enabled
          if (!isOn || !/^delete.*Backward$/.test(event.inputType)) return false
          event.preventDefault()
          return true
        },
      },
    },
  })
}

function follow(state: QuillwardState, transaction: Transaction): QuillwardState {
  if (state.furthestPosition === null) return state
  const { pos, deleted } = transaction.mapping.mapResult(state.furthestPosition, -1)
  const { from } = transaction.selection
  // The program has replaced the text around the position, so start again at the caret.
  if (deleted && isProgramEdit(transaction)) return { enabled: true, furthestPosition: from }
  const id = compositionOf(transaction)
  const composed = id ? { id, from: endOfWritten(state, transaction)! } : state.composed
  return { ...state, furthestPosition: Math.max(pos, from), composed }
}

const compositionOf = (transaction: Transaction): unknown => transaction.getMeta('composition')

/** An accent or a Japanese word is typed in several steps, each of which replaces the one before. */
function endOfWritten({ furthestPosition, composed }: QuillwardState, transaction: Transaction) {
  return composed && composed.id === compositionOf(transaction) ? composed.from : furthestPosition
}

/** "## " or "/heading" becomes a heading as it is typed: that is going forward, though it takes letters away. */
const isTypedShorthand = (transaction: Transaction) => transaction.getMeta('inputRule') === true

/** Whether words before the furthest point would be changed. Their form may change, as in a list. */
function rewrites(transaction: Transaction, furthestPosition: number): boolean {
  const back = transaction.mapping.invert()
  return changedRanges(transaction).some(({ from, to }) => {
    const start = back.map(from, -1)
    if (start >= furthestPosition) return false
    const end = back.map(to, 1)
    const written = textOf(transaction.before, start, Math.min(end, furthestPosition))
    const text = textOf(transaction.doc, from, to)
    if (end >= furthestPosition) return !text.startsWith(written)
    return (
      text !== written ||
      linesIn(transaction.doc, from, to) !== linesIn(transaction.before, start, end)
    )
  })
}

/** An empty line among the written ones has no text, and couldn't be removed again. */
function linesIn(doc: Node, from: number, to: number): number {
  let lines = 0
  doc.nodesBetween(from, to, ({ isTextblock }) => {
    if (isTextblock) lines += 1
  })
  return lines
}

const textOf = (doc: Node, from: number, to: number) => doc.textBetween(from, to, '', '\ufffc')
