/*
 * Builds the read-only editor for a saved text and fills it. useMarkedView creates the editor
 * without content and keeps its look and label in step with the arguments; showMarked then puts in
 * a document together with its marks. The caller mounts the editor and calls showMarked again
 * whenever the text or the marks change.
 */
import { drawnBy } from '@pages/editor/extensions/editor-content'
import { buildReadOnlyEditorExtensions } from '@pages/editor/extensions/editor-extensions'
import { useEditorAppearance } from '@pages/editor/host/editor-appearance'
import { prepareNodeViews } from '@pages/editor/host/editor-page'
import { useEditorAttributes } from '@pages/editor/host/use-editor-attributes'
import { useLastingEditor } from '@pages/editor/host/use-lasting-editor'
import { entityHeadingView } from '@pages/editor/nodes/entity-heading-view'
import {
  createMentionDisplaySubscriber,
  type SubscribeMentionDisplay,
} from '@pages/foundation/data/mentions/entity-display'
import { currentProjectIdAtom } from '@pages/foundation/preferences/interface-preferences'
import type { EditorAppearanceValues } from '@shared/preferences/editor-view-preferences'
import { useQueryClient } from '@tanstack/react-query'
import { Editor, type Extensions } from '@tiptap/core'
import type { Node } from '@tiptap/pm/model'
import { useAtomValue } from 'jotai'
import { useLayoutEffect } from 'react'
import { ChangeMarks, changeMarksMeta } from '../changes/change-marks'
import { replaceChangedBlocks } from '../changes/replace-changed-blocks'
import type { TextChange } from '../changes/text-change'
import '@pages/editor/styles/editor.css'
import '../history.css'

/**
 * Replaces how the entity heading is drawn and passes the other read-only extensions on as they
 * are. ChangeMarks is added to receive the marks that showMarked sends.
 */
const historyViewExtensions = (subscribe: SubscribeMentionDisplay): Extensions => [
  ...buildReadOnlyEditorExtensions(subscribe).map(extension =>
    extension.name === 'entityHeading'
      ? drawnBy(entityHeadingView(undefined))(extension)
      : extension,
  ),
  ChangeMarks,
]

/** A read-only editor that looks like the document's own. Mount it with `EditorPage`. */
export function useMarkedView(appearance: EditorAppearanceValues, label: string): Editor {
  const client = useQueryClient()
  const projectId = useAtomValue(currentProjectIdAtom)
  const editor = useLastingEditor(
    () =>
      new Editor({
        extensions: historyViewExtensions(createMentionDisplaySubscriber(client, () => projectId)),
        editable: false,
        injectCSS: false,
        enableCoreExtensions: { delete: false },
        onBeforeCreate: ({ editor }) => prepareNodeViews(editor),
      }),
  )
  const { className, style } = useEditorAppearance(appearance)
  useEditorAttributes(editor, { editable: false, className, style, requiredTitle: label })
  const { paragraphIndent: rule, textAlignPreset: defaultTextAlign } = appearance
  // Indent and alignment are set by a command, apart from the class and style above. A layout
  // effect applies them before the browser paints, so the text is not seen with the former
  // settings.
  useLayoutEffect(() => {
    editor.commands.setParagraphIndentSettings({ rule, defaultTextAlign })
  }, [editor, rule, defaultTextAlign])
  return editor
}

/** One transaction for both, so that the marks never stand on another text than their own. */
export function showMarked(
  editor: Editor,
  document: Node,
  changes: readonly TextChange[],
  olderSide = false,
) {
  // The changes belong to `document`, so its blocks must be in the same transaction that carries
  // them. `preventUpdate` keeps the editor from emitting its update event, as showing another save
  // is not an edit. Dispatching works although the editor is not editable, since that setting
  // holds back the user's input and not transactions.
  const transaction = replaceChangedBlocks(editor.state.tr, document)
  editor.view.dispatch(
    transaction.setMeta(...changeMarksMeta(changes, olderSide)).setMeta('preventUpdate', true),
  )
}
