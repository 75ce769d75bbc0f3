/*
 * The shortcut starts a short timer. A paste event that comes in time stops it and has only its
 * plain text inserted; otherwise the timer runs out and the clipboard is read directly. `timer` is
 * set only while a press waits for its event.
 */
import { forgetCopiedWords } from '@pages/foundation/saves/copy-words'
import { Extension } from '@tiptap/core'
import { Plugin } from '@tiptap/pm/state'
import type { EditorView } from '@tiptap/pm/view'

/** How long to wait for the paste event after the keys. */
const PASTE_EVENT_MS = 50

/** Mod+Shift+V pastes plain text, also in browsers that fire no paste event for it. */
export const PlainTextPaste = Extension.create({
  name: 'plainTextPaste',
  addProseMirrorPlugins: () => [plainTextPastePlugin()],
})

function plainTextPastePlugin() {
  let timer: ReturnType<typeof setTimeout> | undefined
  const disarm = () => {
    clearTimeout(timer)
    timer = undefined
  }
  return new Plugin({
    view: () => ({ destroy: disarm }),
    props: {
      handleKeyDown(view, { code, shiftKey, ctrlKey, metaKey }) {
        const isPlainPaste = code === 'KeyV' && shiftKey && (ctrlKey || metaKey)
        if (!isPlainPaste || !view.editable) return false
        disarm()
        timer = setTimeout(() => {
          disarm()
          void pasteFromClipboard(view)
        }, PASTE_EVENT_MS)
        // The browser must still get the keys, or it would fire no paste event to wait for.
        return false
      },
      handleDOMEvents: {
        paste(view, event) {
          // Pasted without the shortcut just before, so other handlers take it.
          if (timer === undefined) return false
          disarm()
          if (!event.clipboardData) return false
          event.preventDefault()
          view.pasteText(event.clipboardData.getData('text/plain'), event)
          return true
        },
      },
    },
  })
}

async function pasteFromClipboard(view: EditorView): Promise<void> {
  try {
    const text = await navigator.clipboard.readText()
    // Reading can take a while, as browsers may ask for permission: by now the editor may be gone,
    // locked or out of focus.
    if (!text || view.isDestroyed || !view.editable || !view.hasFocus()) return
    forgetCopiedWords()
    view.pasteText(text)
  } catch (error) {
    console.error('Error reading plain text from clipboard:', error)
  }
}
