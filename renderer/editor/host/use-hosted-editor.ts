/*
 * Builds the Tiptap editor from the props of the first render and keeps that instance while the
 * component is mounted. Its extensions, first document and options are therefore fixed here, while
 * the event callbacks and the project id are read from a ref that follows the props. Edits and
 * blurs are passed to the owner's callbacks, and `onEditorReady` gets the editor after mounting
 * and null on unmount.
 */
import { createMentionDisplaySubscriber } from '@pages/foundation/data/mentions/entity-display'
import { translate } from '@pages/foundation/texts/translate'
import { openProjectUuidAtom } from '@pages/workspace/open-project'
import { emptyDocument } from '@shared/content/rich-content'
import { normalizeTitleDocument } from '@shared/content/title'
import { type QueryClient, useQueryClient } from '@tanstack/react-query'
import { Editor, type JSONContent } from '@tiptap/core'
import { getDefaultStore } from 'jotai'
import { useEffect, useEffectEvent, useInsertionEffect, useRef } from 'react'
import {
  buildCompactEditorExtensions,
  buildFullEditorExtensions,
  type EditorExtensionOptions,
} from '../extensions/editor-extensions'
import { storePicture } from '../nodes/image/store-picture'
import { openTextOf } from '../saves/open-text'
import { flushPendingContent } from '../saves/stored-content'
import { prepareNodeViews } from './editor-page'
import type { RichTextEditorProps } from './editor-props'
import type { PlaceStore } from './place-store'
import { useLastingEditor } from './use-lasting-editor'
import { paragraphFocusOf } from './writing-modes'

/** Creates the Tiptap editor once; callbacks read the latest props through a ref. */
export function useHostedEditor(props: RichTextEditorProps, headingActions: PlaceStore): Editor {
  const client = useQueryClient()
  const latest = useRef(props)
  // Insertion effects run before layout effects and ordinary ones, so those already find the new
  // props in the ref.
  useInsertionEffect(() => {
    latest.current = props
  })
  const editor = useLastingEditor(
    () =>
      new Editor({
        extensions: extensionsFor(
          props,
          headingActions,
          client,
          () => latest.current.projectId ?? null,
        ),
        content: initialDocument(props),
        autofocus: props.autoFocus ?? false,
        injectCSS: false,
        // Tiptap's delete events are unused, and emitting them walks every step again
        enableCoreExtensions: { delete: false },
        onBeforeCreate: ({ editor }) => prepareNodeViews(editor),
        onUpdate: ({ editor }) => {
          // Cleared before the callbacks run, so they no longer see content that was pending
          // before this edit.
          openTextOf(editor).pending = null
          const { doc } = editor.state
          // ProseMirror documents are immutable: the owner may call this function later and still
          // gets the text of this update. A long text is not converted at each key unless the
          // owner asks for it.
          latest.current.onChange?.(() => doc.toJSON())
          latest.current.onUpdate?.(editor)
        },
        onBlur: ({ editor }) => {
          // report the writer's text first: pending content may replace it
          const { doc } = editor.state
          latest.current.onBlurContent?.(() => doc.toJSON(), editor.storage.wordCount.words)
          flushPendingContent(editor)
        },
      }),
  )
  // An effect event sees the current `onEditorReady` without being a dependency; otherwise each
  // new callback would be told null and then the editor again.
  const notifyReady = useEffectEvent((ready: Editor | null) => props.onEditorReady?.(ready))
  useEffect(() => {
    notifyReady(editor)
    return () => notifyReady(null)
  }, [editor])
  return editor
}

function extensionsFor(
  props: RichTextEditorProps,
  headingActions: PlaceStore,
  client: QueryClient,
  getProjectId: () => number | null,
) {
  const options: EditorExtensionOptions = {
    placeholder: props.placeholder ?? translate('editor.placeholders.start'),
    // Looked up at each call, from the store outside React, so a project opened later is found
    // although the options are built once.
    getProjectUuid: () => getDefaultStore().get(openProjectUuidAtom),
    subscribeMentionDisplay: createMentionDisplaySubscriber(client, getProjectId),
    storePicture: async (content, name) => {
      const projectId = getProjectId()
      if (projectId === null) throw new Error(translate('editor.image.noActiveProject'))
      // A picture without a name gets a file name, but `name` itself is passed on as it came.
      const fileName = name || 'pasted-image'
      const image = await storePicture(client, projectId, { content, fileName, name })
      return { src: image.url, imageId: image.id }
    },
    requiredTitle: props.requiredTitle,
    isStory: props.currentEntity?.type === 'segment',
    headingActions,
    quillwardMode: props.preferences?.quillwardMode,
    paragraphFocus: paragraphFocusOf(props.preferences),
    paragraphIndent: props.paragraphIndent,
  }
  const isCompact = props.variant === 'compact'
  return isCompact ? buildCompactEditorExtensions(options) : buildFullEditorExtensions(options)
}

function initialDocument({ content, requiredTitle }: RichTextEditorProps): JSONContent {
  // Only undefined means untitled: an empty title still goes through the title normalization.
  const isTitled = requiredTitle !== undefined
  const document = isTitled
    ? normalizeTitleDocument(content, requiredTitle)
    : (content ?? emptyDocument)
  return document as JSONContent
}
