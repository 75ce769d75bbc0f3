import { UndoRedo } from '@tiptap/extensions'

/**
 * Redo takes its key also when there is nothing to redo. ProseMirror would look for the key without Shift
 * next, which with Caps Lock on is undo.
 */
export const UndoKeys = UndoRedo.extend({
  addKeyboardShortcuts() {
    const redo = () => this.editor.commands.redo() || true
    return { ...this.parent?.(), 'Shift-Mod-z': redo, 'Shift-Mod-я': redo }
  },
})
