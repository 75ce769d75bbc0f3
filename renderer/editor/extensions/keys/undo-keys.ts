import { noteUndoableEdit } from '@pages/foundation/kit/popups/undo-by-key'
import { UndoRedo } from '@tiptap/extensions'
import { closeHistory } from '@tiptap/pm/history'
import { Plugin } from '@tiptap/pm/state'
import type { EditorView } from '@tiptap/pm/view'

function endUndoStep(view: EditorView) {
  if (!view.isDestroyed) view.dispatch(closeHistory(view.state.tr))
}

/** A paste, a cut or a drop is an undo step of its own, apart from what is typed before and after it. */
function makeOwnStep(view: EditorView) {
  endUndoStep(view)
  // once the editor has handled the event
  queueMicrotask(() => endUndoStep(view))
  return false
}

/**
 * Each paragraph begins a new undo step, and so do a shortcut, the deletion of words and whatever is typed over
 * selected ones, also for those who write without a pause: undo brings the words back, and leaves the sentence that
 * they ended.
 */
function beginStep(view: EditorView, event: KeyboardEvent) {
  const { key, altKey, ctrlKey, metaKey } = event
  const deletesWord = ['Backspace', 'Delete'].includes(key) && (ctrlKey || altKey || metaKey)
  // AltGr types letters
  const isShortcut = key.length === 1 && (ctrlKey || metaKey) && !event.getModifierState('AltGraph')
  const beginsStep = key === 'Enter' || deletesWord || isShortcut || !view.state.selection.empty
  if (beginsStep && !event.isComposing) endUndoStep(view)
  return false
}

/**
 * Redo always handles its shortcut, even with nothing to redo. Otherwise ProseMirror looks up the key without Shift,
 * which is undo while Caps Lock is on.
 * @workaround prosemirror-keymap 1.2.3
 */
export const UndoKeys = UndoRedo.extend({
  addKeyboardShortcuts() {
    const redo = () => this.editor.commands.redo() || true
    return { ...this.parent?.(), 'Shift-Mod-z': redo, 'Shift-Mod-я': redo }
  },

  onTransaction({ transaction }) {
    const isUndoable = transaction.docChanged && transaction.getMeta('addToHistory') !== false
    if (isUndoable) noteUndoableEdit()
  },

  addProseMirrorPlugins() {
    const ownSteps = new Plugin({
      props: {
        handleDOMEvents: {
          paste: makeOwnStep,
          cut: makeOwnStep,
          drop: makeOwnStep,
          keydown: beginStep,
        },
      },
    })
    return [...(this.parent?.() ?? []), ownSteps]
  },
})
