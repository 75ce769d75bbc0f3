import { currentProjectIdAtom } from '@pages/foundation/preferences/interface-preferences'
import { useGoTo } from '@pages/workspace/navigation'
import { useAtomValue } from 'jotai'
import { type Ref, useEffect, useRef, useState } from 'react'
import { createPortal } from 'react-dom'
import { useDocumentSaveSession, useIncomingContentSync } from '../saves/stored-content'
import { EditorChrome } from './editor-chrome'
import { type EditorHandle, useEditorHandle } from './editor-handle'
import type { RichTextEditorProps } from './editor-props'
import { useHistoryAvailability } from './history-availability'
import { createPlaceStore, usePlace } from './place-store'
import { useTypewriterScroll } from './typewriter-scroll'
import { useEditorAttributes } from './use-editor-attributes'
import { useEditorSearch } from './use-editor-search'
import { useHostedEditor } from './use-hosted-editor'
import { useWritingModes } from './writing-modes'
import '../styles/editor.css'

type Props = RichTextEditorProps & { readonly ref?: Ref<EditorHandle> }

/** The rich-text editor. It saves nothing itself: the screen does, through the handle. */
export function RichTextEditor({ ref, ...props }: Props) {
  const { editable = true, content, contentHash: hash, documentHead: head } = props
  const isCompact = props.variant === 'compact'
  const currentProjectId = useAtomValue(currentProjectIdAtom)
  const projectId = props.projectId ?? currentProjectId
  const stored = useDocumentSaveSession(hash, head)
  const search = useEditorSearch()
  const [headingActions] = useState(createPlaceStore)
  const headingActionsPlace = usePlace(headingActions)

  const editor = useHostedEditor({ ...props, projectId }, stored, headingActions)
  useEditorAttributes(editor, props)
  useWritingModes(editor, props)
  useTypewriterScroll(editor, props.preferences?.typewriterMode ?? false)
  useHistoryAvailability(editor, props.onHistoryChange)
  useIncomingContentSync(editor, stored, { content: content ?? undefined, hash, head })
  useEditorHandle(ref, editor, stored, search.open)

  return (
    <div ref={useEditorEvents(props.onOpenImageSelector)} className="editor-host">
      <EditorChrome
        editor={editor}
        projectId={projectId}
        currentEntity={props.currentEntity}
        noteAnchorsLocked={props.noteAnchorsLocked}
        onOpenImageSelector={props.onOpenImageSelector}
        onSplitSegment={props.onSplitSegment}
        onDefaultFontSizeChange={props.onDefaultFontSizeChange}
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
  )
}

/** Handles the custom DOM events that extensions dispatch: follow a link, open the image picker. */
function useEditorEvents(onOpenImageSelector: (() => void) | undefined) {
  const host = useRef<HTMLDivElement>(null)
  const goTo = useGoTo()
  useEffect(() => {
    const element = host.current
    const follow = ({ detail }: Event & { detail?: { href: string } }) => {
      if (detail?.href) void goTo(detail.href)
    }
    const openImages = () => onOpenImageSelector?.()
    element?.addEventListener('entity-link-navigate', follow)
    element?.addEventListener('tiptap-open-image-selector', openImages)
    return () => {
      element?.removeEventListener('entity-link-navigate', follow)
      element?.removeEventListener('tiptap-open-image-selector', openImages)
    }
  }, [goTo, onOpenImageSelector])
  return host
}
