/*
 * Joins one hosted editor with the behaviour around it. `useHostedEditor` yields the instance, and
 * the hooks after it connect stored content, attributes, writing modes, scrolling, history reports
 * and the handle to that instance. The host element catches undo keys and image requests from
 * within, and the heading actions are drawn through a portal into a place inside the text.
 */
import { currentProjectIdAtom } from '@pages/foundation/preferences/interface-preferences'
import { useAtomValue } from 'jotai'
import { type Ref, useEffect, useRef, useState } from 'react'
import { createPortal } from 'react-dom'
import { useDialogueHighlight } from '../dialogue/use-dialogue-highlight'
import { useStoredContent } from '../saves/stored-content'
import { EditorChrome } from './editor-chrome'
import { type EditorHandle, undoFromOutside, useEditorHandle } from './editor-handle'
import type { RichTextEditorProps } from './editor-props'
import { useHistoryAvailability } from './history-availability'
import { createPlaceStore, usePlace } from './place-store'
import { useTypewriterScroll } from './typewriter-scroll'
import { handleUndoKey } from './undo-key'
import { useEditorAttributes } from './use-editor-attributes'
import { useEditorSearch } from './use-editor-search'
import { useHostedEditor } from './use-hosted-editor'
import { useSteadyCallback } from './use-steady-callback'
import { useWritingModes } from './writing-modes'
import '../styles/editor.css'

type Props = RichTextEditorProps & { readonly ref?: Ref<EditorHandle> }

/** The rich-text editor. It saves nothing itself: the screen does, through the handle. */
export function RichTextEditor({ ref, ...props }: Props) {
  const { editable = true, contentHash: hash, documentHead: head } = props
  // Null becomes undefined, so `useStoredContent` gets a single form of "no content".
  const content = props.content ?? undefined
  const isCompact = props.variant === 'compact'
  const currentProjectId = useAtomValue(currentProjectIdAtom)
  // Null falls back as well as undefined, so passing null means the current project, not none.
  const projectId = props.projectId ?? currentProjectId
  const search = useEditorSearch()
  // The function is passed uncalled, so React creates one store and keeps it across renders. The
  // heading actions appear once the store holds an element.
  const [headingActions] = useState(createPlaceStore)

  // `projectId` comes after the spread, so that the resolved value wins over the prop.
  const editor = useHostedEditor({ ...props, projectId }, headingActions)
  useStoredContent(editor, props.saveKey, { content, hash, head })
  // after the editor, which creates the place, so that the first render finds it
  const headingActionsPlace = usePlace(headingActions)
  useEditorAttributes(editor, props)
  useWritingModes(editor, props)
  useDialogueHighlight(editor, projectId, props)
  useTypewriterScroll(editor, props.preferences?.typewriterMode ?? false)
  useHistoryAvailability(editor, props.onHistoryChange)
  // `search.open` is a dependency of the handle: if its identity changes, the ref gets a new
  // handle object.
  useEditorHandle(ref, editor, search.open)

  return (
    <>
      {/* biome-ignore lint/a11y/noStaticElementInteractions: the keys are pressed on the controls around the text */}
      <div
        ref={useEditorEvents(props.onOpenImageSelector)}
        className="editor-host"
        onKeyDown={event => editable && handleUndoKey(event, undoFromOutside(editor))}
      >
        <EditorChrome
          editor={editor}
          projectId={projectId}
          currentEntity={props.currentEntity}
          noteAnchorsLocked={props.noteAnchorsLocked}
          onOpenImageSelector={props.onOpenImageSelector}
          onSplitSegment={useSteadyCallback(props.onSplitSegment)}
          onSplitAtCaret={useSteadyCallback(props.onSplitAtCaret)}
          onDefaultFontSizeChange={useSteadyCallback(props.onDefaultFontSizeChange)}
          search={search}
          searchToolbarContainer={props.searchToolbarContainer}
          editable={editable}
          isCompact={isCompact}
          showDocumentOutline={
            !isCompact &&
            (props.showDocumentOutline ?? props.preferences?.showDocumentOutline ?? true)
          }
          showBubbleMenu={props.showBubbleMenu ?? true}
          showFormattingBubbleMenu={props.showFormattingBubbleMenu ?? true}
        />
        {headingActionsPlace && createPortal(props.headingActions, headingActionsPlace)}
      </div>
      {props.children?.(editor)}
    </>
  )
}

/** Handles the DOM event by which extensions ask for the image picker. */
function useEditorEvents(onOpenImageSelector: (() => void) | undefined) {
  // The listener sits on the host element, so the event has to bubble up from the text or a
  // control inside it. It is added by hand because React offers no prop on a `div` for an event of
  // this name.
  const host = useRef<HTMLDivElement>(null)
  useEffect(() => {
    // Kept in a constant, so that the cleanup removes the listener from the element it was added
    // to, even if the ref has been cleared by then.
    const element = host.current
    // Closes over the current callback, so the effect subscribes again when that changes. Without
    // a callback the event is ignored.
    const openImages = () => onOpenImageSelector?.()
    element?.addEventListener('tiptap-open-image-selector', openImages)
    return () => element?.removeEventListener('tiptap-open-image-selector', openImages)
  }, [onOpenImageSelector])
  return host
}
