import { actionOfMark, type TextAction } from '@pages/workspace/caret-keys'
import { giveBack, type Typed } from '@pages/workspace/typed-ahead'
import type { Editor } from '@tiptap/core'
import { Selection, TextSelection } from '@tiptap/pm/state'
import type { EditorView } from '@tiptap/pm/view'

/** ProseMirror leaves the focus where it is when the text can only be read. */
export function focusText(view: EditorView): void {
  if (view.editable) view.focus()
  else view.dom.focus({ preventScroll: true })
}

/** Truthy when the editor has taken the key. */
export const press = ({ view }: Editor, key: string) =>
  view.someProp('handleKeyDown', handle => handle(view, new KeyboardEvent('keydown', { key })))

/** Types as the keyboard does, so that quotes, lists and mentions come out the same. A line break is Enter. */
export function typeKeys(editor: Editor, keys: string) {
  const { view } = editor
  for (const key of keys) {
    const { from, to } = view.state.selection
    const insert = () => view.state.tr.insertText(key, from, to)
    const isTaken =
      key === '\n'
        ? press(editor, 'Enter')
        : view.someProp('handleTextInput', handle => handle(view, from, to, key, insert))
    if (!isTaken) view.dispatch(insert())
  }
}

const paste = ({ view }: Editor, clipboardData: DataTransfer) =>
  view.dom.dispatchEvent(new ClipboardEvent('paste', { clipboardData, cancelable: true }))

/** Only between words: the next key would replace a picture that is selected. */
function goToEdge({ view }: Editor, direction: string): void {
  const { doc, tr } = view.state
  const [from, step] = direction === 'backward' ? [0, 1] : [doc.content.size, -1]
  const caret = Selection.findFrom(doc.resolve(from), step, true)
  if (caret) view.dispatch(tr.setSelection(caret).scrollIntoView())
}

/** The selection as the browser has it. Only between words: the next key would replace a picture that is selected. */
function readSelection(view: EditorView): void {
  const { anchorNode, anchorOffset, focusNode, focusOffset } = document.getSelection()!
  if (!anchorNode || !focusNode || !view.dom.contains(focusNode)) return
  const resolve = (node: Node, offset: number) =>
    view.state.doc.resolve(view.posAtDOM(node, offset, 1))
  const selection = TextSelection.between(
    resolve(anchorNode, anchorOffset),
    resolve(focusNode, focusOffset),
  )
  view.dispatch(view.state.tr.setSelection(selection).scrollIntoView())
}

/** Moves the end of the browser's selection by about as much text as the window shows. */
function modifyByPage(view: EditorView, alter: 'move' | 'extend', direction: string): void {
  const selection = document.getSelection()!
  const findEnd = () => view.posAtDOM(selection.focusNode!, selection.focusOffset, 1)
  const start = findEnd()
  const { top } = view.coordsAtPos(start)
  const height = 0.9 * Math.min(view.dom.clientHeight, window.innerHeight)
  for (let last = -1, end = start; end !== last; ) {
    if (Math.abs(view.coordsAtPos(end).top - top) >= height) return
    selection.modify(alter, direction, 'line')
    last = end
    end = findEnd()
  }
}

function copy({ view, commands, state }: Editor, kind: 'cut' | 'copy'): DataTransfer | undefined {
  if (state.selection.empty) return undefined
  const clipboardData = new DataTransfer()
  view.dom.dispatchEvent(new ClipboardEvent('copy', { clipboardData, cancelable: true }))
  // else the next letter would take the place of words that are nowhere
  if (!document.execCommand(kind)) commands.setTextSelection(state.selection.to)
  return clipboardData
}

/** Does what a key did before the editor was there. Returns what it has copied. */
function act(editor: Editor, [kind, direction, by]: TextAction): DataTransfer | undefined {
  const { view } = editor
  if (kind === 'move' && by === 'documentboundary') goToEdge(editor, direction)
  // the browser moves only the caret of the text that has the focus, and nothing is deleted anywhere else
  else if (!view.hasFocus()) return undefined
  else if (kind === 'cut' || kind === 'copy') return copy(editor, kind)
  else if (kind === 'selectAll') editor.commands.stagedSelectAll()
  else if (kind !== 'delete' || !press(editor, direction === 'forward' ? 'Delete' : 'Backspace')) {
    const alter = kind === 'move' ? 'move' : 'extend'
    if (by === 'page') modifyByPage(view, alter, direction)
    else document.getSelection()!.modify(alter, direction, by)
    readSelection(view)
    if (kind === 'delete') editor.commands.deleteSelection()
  }
  return undefined
}

/** For what was typed and pasted before the editor was there. */
export function writeTyped(editor: Editor, typed: Typed): void {
  if (editor.isDestroyed) {
    giveBack(typed)
    return
  }
  /** A paste that was asked for after this still holds what the clipboard had before. */
  let copied: DataTransfer | undefined
  for (const part of typed) {
    const action = typeof part === 'string' && actionOfMark(part)
    if (action) copied = act(editor, action) ?? copied
    else if (typeof part === 'string') typeKeys(editor, part)
    else paste(editor, copied ?? part)
  }
}

export function focusAndType(editor: Editor, typed: Typed): void {
  if (!editor.isDestroyed) editor.view.focus()
  writeTyped(editor, typed)
}
