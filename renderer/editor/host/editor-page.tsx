import type { Editor } from '@tiptap/core'
import { createContentComponent } from '@tiptap/react'
import { useLayoutEffect, useRef, useSyncExternalStore } from 'react'

type NodeViews = ReturnType<typeof createContentComponent>

/** Private Tiptap fields that React node views read. */
type EditorWithNodeViews = Editor & {
  contentComponent?: NodeViews
  isEditorContentInitialized?: boolean
}

/** Call before the editor creates its view, so that React node views render in the first pass. */
export function prepareNodeViews(editor: Editor): void {
  Object.assign(editor, { contentComponent: createContentComponent() })
  // Tiptap's `attributes` getter recomputes for every node type; the result never changes
  const { attributes } = editor.extensionManager
  Object.defineProperty(editor.extensionManager, 'attributes', { value: attributes })
}

/**
 * Before it changes a page, React walks through the whole text that has the focus, to know where the
 * selection stands. The editor restores that itself, and a long text would pay for each change of a button.
 */
const hideFromReact = (text: HTMLElement): HTMLElement =>
  Object.defineProperty(text, 'contentEditable', { value: 'inherit', configurable: true })

/**
 * Mounts the view of an editor set up by `prepareNodeViews`. Tiptap's `EditorContent` rebuilds the view on
 * mount and unmount, which is slow for a long chapter; this relies on its private `contentComponent`.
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
      <div ref={place} />
      {Object.values(nodeViews)}
    </>
  )
}
