import { currentProjectIdAtom } from '@pages/foundation/preferences/interface-preferences'
import { emptyParagraph, type RichContentNode } from '@shared/content/rich-content'
import { normalizeTitleDocument } from '@shared/content/title'
import type { Editor, JSONContent } from '@tiptap/core'
import { useEditor } from '@tiptap/react'
import { useAtomValue } from 'jotai'
import { type Ref, useEffect, useImperativeHandle, useRef, useState } from 'react'
import {
  buildCompactEditorExtensions,
  buildFullEditorExtensions,
  type EditorExtensionOptions,
} from '../extensions/editor-extensions'
import {
  flushPendingContent,
  type StoredContentState,
  useDocumentSaveSession,
  useIncomingContentSync,
  writeStoredContent,
} from '../saves/stored-content'
import { EditorChrome } from './editor-chrome'
import type { EditorHandle } from './editor-handle'
import type { RichTextEditorProps } from './editor-props'
import { useEditorAttributes } from './use-editor-attributes'
import { useEditorSearch } from './use-editor-search'
import { paragraphFocusOf, useWritingModes } from './writing-modes'
import '../styles/editor.css'

type Props = RichTextEditorProps & { readonly ref?: Ref<EditorHandle> }

/** One text under the writer's hands. It saves nothing by itself: its screen does, through the handle. */
export function RichTextEditor({ ref, ...props }: Props) {
  const currentProjectId = useAtomValue(currentProjectIdAtom)
  const projectId = props.projectId ?? currentProjectId
  const stored = useDocumentSaveSession(props.contentHash, props.documentHead)
  const search = useEditorSearch()
  const editor = useHostedEditor({ ...props, projectId }, stored)
  useEditorAttributes(editor, props)
  useWritingModes(editor, props)
  useIncomingContentSync(editor, stored, {
    content: props.content ?? undefined,
    hash: props.contentHash,
    head: props.documentHead,
  })
  useImperativeHandle(
    ref,
    () => ({
      getEditor: () => editor,
      getContent: () => documentOf(editor),
      undo: () => editor.commands.undo(),
      redo: () => editor.commands.redo(),
      canUndo: () => editor.can().undo(),
      canRedo: () => editor.can().redo(),
      openSearch: search.open,
      setSearchTerm: term => editor.commands.setSearchTerm(term),
      acknowledgeExternalContentHash: hash => {
        stored.pending = null
        stored.syncedHash = hash ?? null
      },
      getDocumentSaveSession: () => stored.session,
      getSyncedContentHash: () => stored.syncedHash,
      replaceWithStoredContent: (content, hash, head) => {
        stored.pending = null
        writeStoredContent(editor, stored, { content, hash, head })
      },
    }),
    [editor, stored, search.open],
  )
  return (
    <div className="editor-host">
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
        editable={props.editable ?? true}
        showBubbleMenu={props.showBubbleMenu ?? true}
        showFormattingBubbleMenu={props.showFormattingBubbleMenu ?? true}
      />
    </div>
  )
}

/** Makes the editor once. Later props reach it as changes, never by a new editor. */
function useHostedEditor(props: RichTextEditorProps, stored: StoredContentState): Editor {
  const latest = useRef(props)
  useEffect(() => {
    latest.current = props
  })
  const [{ extensions, content }] = useState(() => ({
    extensions: extensionsFor(props, () => latest.current.projectId ?? null),
    content: initialDocument(props),
  }))
  const editor = useEditor({
    extensions,
    content,
    autofocus: props.autoFocus,
    injectCSS: false,
    onUpdate: ({ editor }) => {
      if (stored.isSetting) return
      stored.pending = null
      const { doc } = editor.state
      latest.current.onChange?.(() => doc.toJSON())
      latest.current.onUpdate?.(editor)
    },
    onBlur: ({ editor }) => {
      latest.current.onBlurContent?.(documentOf(editor), editor.storage.wordCount.words())
      flushPendingContent(editor, stored)
    },
  })
  useEffect(() => {
    latest.current.onEditorReady?.(editor)
    return () => latest.current.onEditorReady?.(null)
  }, [editor])
  return editor
}

function extensionsFor(props: RichTextEditorProps, getProjectId: () => number | null) {
  const { variant = 'full', placeholder = 'Start writing...', requiredTitle } = props
  const options: EditorExtensionOptions = {
    placeholder,
    getProjectId,
    quillwardMode: props.quillwardMode ?? false,
    paragraphFocus: paragraphFocusOf(props),
    paragraphIndent: props.paragraphIndent ?? { rule: 'none', defaultTextAlign: 'left' },
  }
  return variant === 'full'
    ? buildFullEditorExtensions(options, requiredTitle)
    : buildCompactEditorExtensions(options)
}

function initialDocument({ content, requiredTitle }: RichTextEditorProps): JSONContent {
  const document = content ?? { type: 'doc', content: [emptyParagraph] }
  const isTitled = requiredTitle !== undefined
  return (isTitled ? normalizeTitleDocument(content, requiredTitle) : document) as JSONContent
}

const documentOf = (editor: Editor) => editor.state.doc.toJSON() as RichContentNode
