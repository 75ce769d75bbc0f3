import type { Editor } from '@tiptap/core'
import { createContentComponent } from '@tiptap/react'
import { useLayoutEffect, useRef, useSyncExternalStore } from 'react'

type NodeViews = ReturnType<typeof createContentComponent>

/** What the nodes that React draws look for on their editor. */
type EditorWithNodeViews = Editor & {
  contentComponent?: NodeViews
  isEditorContentInitialized?: boolean
}

/** Lets an editor draw all of its nodes at once, when it is made. */
export function prepareNodeViews(editor: Editor): void {
  Object.assign(editor, { contentComponent: createContentComponent() })
  // each kind of node asks for all attributes, which are gathered anew each time; they never change
  const { attributes } = editor.extensionManager
  Object.defineProperty(editor.extensionManager, 'attributes', { value: attributes })
}

/**
 * Shows the text of an editor that was prepared. The text is only put into its place: the framework's own
 * component draws it anew when it comes and when it goes, and of a long chapter one would notice that.
 */
export function EditorPage({ editor }: { readonly editor: Editor }) {
  const place = useRef<HTMLDivElement>(null)
  const { contentComponent } = editor as EditorWithNodeViews
  const nodeViews = useSyncExternalStore(contentComponent!.subscribe, contentComponent!.getSnapshot)
  useLayoutEffect(() => {
    place.current?.append(editor.view.dom)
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
