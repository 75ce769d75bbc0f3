import { normalizeTitleDocument } from '@shared/content/title'
import { type Editor, Extension } from '@tiptap/core'
import type { Node } from '@tiptap/pm/model'
import {
  type Command,
  type EditorState,
  Plugin,
  TextSelection,
  type Transaction,
} from '@tiptap/pm/state'
import { Decoration, DecorationSet, type EditorView } from '@tiptap/pm/view'
import { rangesChangedBy } from '../blocks/changed-ranges'
import type { PlacedNode } from '../blocks/selected-blocks'
import { selectUpToBorder } from '../keys/selection-boundary-delete'
import { differenceStep, isProgramEdit, markProgramEdit } from '../program-edit'

type Fallback = {
  /** The text of a title that was deleted: the document's current name. */
  fallbackTitle: string
}

declare module '@tiptap/core' {
  interface Storage {
    titleBlock?: Fallback
  }
}

const BLOCK_KEYS = [
  ...['0', '1', '2', '3', '4', '5', '6', 'c'].map(key => `Mod-Alt-${key}`),
  ...['7', '8', '9', 'b'].map(key => `Mod-Shift-${key}`),
]

/** Keeps the title the first block of a document and its only one, and something to write in below it. */
export const TitleBlock = Extension.create<Fallback, Fallback>({
  name: 'titleBlock',
  priority: 1000,

  addOptions: () => ({ fallbackTitle: '' }),

  addStorage() {
    return { ...this.options }
  },

  addKeyboardShortcuts() {
    const cross = (direction: 1 | -1) => () =>
      crossTitleBorder(direction)(this.editor.state, this.editor.view.dispatch)
    const isForTitle = () => !selectBelowTitle(this.editor)
    return {
      ...Object.fromEntries(BLOCK_KEYS.map(key => [key, isForTitle])),
      Backspace: cross(-1),
      'Mod-Backspace': cross(-1),
      'Shift-Backspace': cross(-1),
      Delete: cross(1),
      'Mod-Delete': cross(1),
      Enter: ({ editor }) =>
        editor.commands.command(({ tr, state }) => {
          if (!isInTitle(state)) return false
          const end = tr.selection.$from.after()
          const below = tr.doc.nodeAt(end)
          // a new chapter has its first line already
          const isLineReady = below?.type.name === 'paragraph' && below.content.size === 0
          if (!isLineReady) tr.insert(end, state.schema.nodes.paragraph!.create())
          tr.setSelection(TextSelection.create(tr.doc, end + 1)).scrollIntoView()
          return true
        }),
      ArrowDown: ({ editor }) =>
        editor.commands.command(({ tr, state }) => {
          const end = isInTitle(state) ? tr.selection.$from.after() : tr.doc.content.size
          if (end >= tr.doc.content.size) return false
          tr.setSelection(TextSelection.near(tr.doc.resolve(end))).scrollIntoView()
          return true
        }),
    }
  },

  addProseMirrorPlugins() {
    const { storage } = this
    return [
      new Plugin({
        props: {
          handleTextInput: typeBlockMarkerAsText,
          decorations: ({ doc }) => nameInBlankTitle(doc, storage.fallbackTitle),
        },
        appendTransaction: (transactions, _oldState, state) => {
          if (!transactions.some(each => each.docChanged)) return releaseTitle(state)
          return (
            keepTitle(state, storage.fallbackTitle) ??
            demoteOtherTitles(transactions, state) ??
            releaseTitle(state)
          )
        },
      }),
    ]
  },
})

export const endOfTitle = ({ firstChild }: Node): number =>
  firstChild?.type.name === 'entityHeading' ? firstChild.nodeSize : 0

export function isInTitle({ selection: { $from, $to } }: EditorState): boolean {
  return $from.parent.type.name === 'entityHeading' && $from.sameParent($to)
}

/** Leaves only blocks with selected words below the title, for commands that change blocks. False if there are none. */
export function selectBelowTitle(editor: Editor): boolean {
  selectUpToBorder(editor.view)
  const { state, view } = editor
  if (isInTitle(state)) return false
  const { doc, selection, tr } = state
  const start = endOfTitle(doc)
  if (selection.from < start) {
    view.dispatch(tr.setSelection(TextSelection.between(doc.resolve(start), selection.$to)))
  }
  return true
}

export const isCaretBelowTitle = (state: EditorState) => state.selection.empty && !isInTitle(state)

/**
 * Joining the first paragraph to the title would make it part of the document's name, and no key splits
 * a title again. So the keys that join blocks only move the caret here.
 */
const crossTitleBorder =
  (direction: 1 | -1): Command =>
  ({ doc, selection, tr }, dispatch) => {
    const border = endOfTitle(doc)
    const below = doc.maybeChild(1)
    const isAtBorder = selection.empty && selection.from === border - direction
    if (!isAtBorder || !below || below.content.size === 0) return false
    const beyond = TextSelection.near(doc.resolve(border), direction)
    dispatch?.(tr.setSelection(beyond).scrollIntoView())
    return true
  }

/** The document keeps its name, also in books. `Placeholder` shows it only while the caret is in the title. */
function nameInBlankTitle(doc: Node, name: string): DecorationSet | null {
  const end = endOfTitle(doc)
  if (end === 0 || doc.firstChild?.content.size !== 0) return null
  const attributes = { class: 'is-empty', 'data-placeholder': name }
  return DecorationSet.create(doc, [Decoration.node(0, end, attributes)])
}

/** The markers that start a heading, quote, list, code block or divider elsewhere: "# ", "1. ", "---". */
const BLOCK_MARKER = /^\s*(?:(?:\S+|\[ \])\s|[-—]+)$/

/** Keeps the input rules from turning the title into another block. */
function typeBlockMarkerAsText(view: EditorView, from: number, to: number, text: string): boolean {
  const { state } = view
  const $from = state.doc.resolve(from)
  if ($from.parent.type.name !== 'entityHeading') return false
  if (!BLOCK_MARKER.test($from.parent.textBetween(0, $from.parentOffset) + text)) return false
  view.dispatch(state.tr.insertText(text, from, to).scrollIntoView())
  return true
}

/** Prevents a node selection of the title, which the next key would replace. */
function releaseTitle({ selection, tr }: EditorState): Transaction | null {
  const isWholeTitle = selection.from === 0 && 'node' in selection
  return isWholeTitle ? tr.setSelection(TextSelection.atStart(tr.doc)) : null
}

function keepTitle({ doc, schema, tr }: EditorState, fallbackTitle: string): Transaction | null {
  if (doc.firstChild?.type.name === 'entityHeading' && doc.childCount > 1) return null
  const title = findTitle(doc)
  if (title && title.position > 0) {
    // the whole text was selected, and put into a quote
    tr.delete(title.position, title.position + title.node.nodeSize).insert(0, title.node)
    return markProgramEdit(tr)
  }
  const sound = schema.nodeFromJSON(normalizeTitleDocument(doc.toJSON(), fallbackTitle))
  const step = differenceStep(doc, sound)
  return step && markProgramEdit(tr.step(step))
}

function findTitle(doc: Node): PlacedNode | null {
  let found: PlacedNode | null = null
  doc.descendants((node, position) => {
    if (node.type.name === 'entityHeading') found ??= { node, position }
    return !found && !node.isTextblock
  })
  return found
}

/** A chapter that is pasted into another has a title, which becomes a heading there. */
function demoteOtherTitles(
  transactions: readonly Transaction[],
  { doc, schema, tr }: EditorState,
): Transaction | null {
  if (transactions.every(isProgramEdit)) return null
  for (const { from, to } of rangesChangedBy(transactions)) {
    doc.nodesBetween(from, to, (node, position) => {
      if (position > 0 && node.type.name === 'entityHeading') {
        tr.setNodeMarkup(position, schema.nodes.heading, { ...node.attrs, level: 1 })
      }
      return !node.isTextblock
    })
  }
  return tr.docChanged ? markProgramEdit(tr) : null
}
