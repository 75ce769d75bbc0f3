import { UndoRedo } from '@tiptap/extensions'
import { closeHistory } from '@tiptap/pm/history'
import { Plugin } from '@tiptap/pm/state'
import type { EditorView } from '@tiptap/pm/view'

function endUndoStep(view: EditorView) {
  if (!view.isDestroyed) view.dispatch(closeHistory(view.state.tr))
}

/** Undoing a paste, a cut or a drop takes back nothing that is typed right before or after it. */
function makeOwnStep(view: EditorView) {
  endUndoStep(view)
  // once the editor has handled the event
  queueMicrotask(() => endUndoStep(view))
  return false
}

/** Whoever writes without a pause takes back the last paragraph, not all of them. */
function beginStepAtEnter(view: EditorView, { key, isComposing }: KeyboardEvent) {
  if (key === 'Enter' && !isComposing) endUndoStep(view)
  return false
}

/**
 * Redo takes its key also when there is nothing to redo. ProseMirror would look for the key without Shift
 * next, which with Caps Lock on is undo.
 */
export const UndoKeys = UndoRedo.extend({
  addKeyboardShortcuts() {
    const redo = () => this.editor.commands.redo() || true
    return { ...this.parent?.(), 'Shift-Mod-z': redo, 'Shift-Mod-я': redo }
  },

  addProseMirrorPlugins() {
    const ownSteps = new Plugin({
      props: {
        handleDOMEvents: {
          paste: makeOwnStep,
          cut: makeOwnStep,
          drop: makeOwnStep,
          keydown: beginStepAtEnter,
        },
      },
    })
    return [...(this.parent?.() ?? []), ownSteps]
  },
})
