import { emptyParagraph } from '@shared/content/rich-content'
import { normalizeTitleDocument } from '@shared/content/title'
import type { Editor, JSONContent } from '@tiptap/core'
import { useEditor } from '@tiptap/react'
import { useEffect, useEffectEvent, useState } from 'react'
import {
  buildCompactEditorExtensions,
  buildFullEditorExtensions,
  type EditorExtensionOptions,
} from '../extensions/editor-extensions'
import { flushPendingContent, type StoredContentState } from '../saves/stored-content'
import { prepareNodeViews } from './editor-page'
import type { RichTextEditorProps } from './editor-props'
import type { PlaceStore } from './place-store'
import { paragraphFocusOf } from './writing-modes'

/** Nobody listens to them, and to tell them every change would be played once more. */
const WITHOUT_DELETE_EVENTS = { delete: false } as const

/** Makes the editor once. Later props reach it as changes, never by a new editor. */
export function useHostedEditor(
  props: RichTextEditorProps,
  stored: StoredContentState,
  headingActions: PlaceStore,
): Editor {
  const [latest] = useState({ projectId: props.projectId ?? null })
  const [{ extensions, content }] = useState(() => ({
    extensions: extensionsFor(props, headingActions, () => latest.projectId),
    content: initialDocument(props),
  }))
  useEffect(() => {
    latest.projectId = props.projectId ?? null
  }, [latest, props.projectId])

  const editor = useEditor({
    extensions,
    content,
    autofocus: props.autoFocus ?? false,
    injectCSS: false,
    enableCoreExtensions: WITHOUT_DELETE_EVENTS,
    onBeforeCreate: ({ editor }) => prepareNodeViews(editor),
    onUpdate: ({ editor }) => {
      if (stored.isSetting) return
      stored.pending = null
      const { doc } = editor.state
      props.onChange?.(() => doc.toJSON())
      props.onUpdate?.(editor)
    },
    onBlur: ({ editor }) => {
      // the writer's own text is told first: what waited may take its place
      props.onBlurContent?.(editor.state.doc.toJSON(), editor.storage.wordCount.words())
      flushPendingContent(editor, stored)
    },
  })
  const tellReady = useEffectEvent((ready: Editor | null) => props.onEditorReady?.(ready))
  useEffect(() => {
    tellReady(editor)
    return () => tellReady(null)
  }, [editor])
  return editor
}

function extensionsFor(
  props: RichTextEditorProps,
  headingActions: PlaceStore,
  getProjectId: () => number | null,
) {
  const options: EditorExtensionOptions = {
    placeholder: props.placeholder ?? 'Start writing...',
    getProjectId,
    requiredTitle: props.requiredTitle,
    headingActions,
    quillwardMode: props.quillwardMode,
    paragraphFocus: paragraphFocusOf(props),
    paragraphIndent: props.paragraphIndent,
  }
  const isCompact = props.variant === 'compact'
  return isCompact ? buildCompactEditorExtensions(options) : buildFullEditorExtensions(options)
}

function initialDocument({ content, requiredTitle }: RichTextEditorProps): JSONContent {
  const isTitled = requiredTitle !== undefined
  const document = isTitled
    ? normalizeTitleDocument(content, requiredTitle)
    : (content ?? { type: 'doc', content: [emptyParagraph] })
  return document as JSONContent
}
