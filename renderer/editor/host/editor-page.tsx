import type { Editor } from '@tiptap/core'
import { createContentComponent } from '@tiptap/react'
import { useLayoutEffect, useRef, useSyncExternalStore } from 'react'

type NodeViews = ReturnType<typeof createContentComponent>

/** Private Tiptap fields that React node views read. */
type EditorWithNodeViews = Editor & {
  contentComponent?: NodeViews
  isEditorContentInitialized?: boolean
}

/**
 * Call before the editor creates its view, so that React node views render in the first pass.
 * @workaround @tiptap/react 3.35.3
 */
export function prepareNodeViews(editor: Editor): void {
  Object.assign(editor, { contentComponent: createContentComponent() })
  // Tiptap's `attributes` getter recomputes for every node type; the result never changes
  const { attributes } = editor.extensionManager
  Object.defineProperty(editor.extensionManager, 'attributes', { value: attributes })
}

/**
 * Before each commit React walks through the focused editable element to save its selection. ProseMirror restores
 * that itself, and with a long text each change of a button would be slow.
 * @workaround react-dom 19.3.1
 */
const hideFromReact = (text: HTMLElement): HTMLElement =>
  Object.defineProperty(text, 'contentEditable', { value: 'inherit', configurable: true })

/**
 * Mounts the view of an editor set up by `prepareNodeViews`. Tiptap's `EditorContent` rebuilds the view on mount and
 * unmount, which is slow for a long chapter. Uses its private `contentComponent`.
 * @workaround @tiptap/react 3.35.3
 */
export function EditorPage({ editor }: { readonly editor: Editor }) {
  const place = useRef<HTMLDivElement>(null)
  const { contentComponent } = editor as EditorWithNodeViews
  const nodeViews = useSyncExternalStore(contentComponent!.subscribe, contentComponent!.getSnapshot)
  useLayoutEffect(() => {
    place.current?.append(hideFromReact(editor.view.dom))
    editor.view.updateRoot()
    Object.assign(editor, { isEditorContentInitialized: true })
    return () => void Object.assign(editor, { isEditorContentInitialized: false })
  }, [editor])
  return (
    <>
      {/* what is placed beside the text scrolls with it */}
      <div ref={place} className="relative" />
      {Object.values(nodeViews)}
    </>
  )
}
