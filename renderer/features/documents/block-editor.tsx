/*
 * Wraps the rich text host for use on screens. Documents that can't be edited branch off to a
 * plain-text preview; the others get the host together with a toolbar, note anchors, snippet
 * sharing and an image dialog. These extras are rendered through the host's children function,
 * because they need the editor instance that it passes. The project, the owner and the read-only
 * state are worked out first and decide which extras and handlers are available.
 */
import { EditorErrorBoundary } from '@pages/editor/host/editor-error-boundary'
import type { EditorHandle } from '@pages/editor/host/editor-handle'
import type { RichTextEditorProps } from '@pages/editor/host/editor-props'
import { RichTextEditor } from '@pages/editor/host/rich-text-editor'
import { useIsDrawn } from '@pages/editor/host/use-is-drawn'
import { FormattingToolbar } from '@pages/editor/toolbar/formatting-toolbar'
import { ImageInsertDialog } from '@pages/features/images/image-insert-dialog'
import { useMentionNames } from '@pages/foundation/data/mentions/current-names'
import { currentProjectIdAtom } from '@pages/foundation/preferences/interface-preferences'
import { useTranslation } from '@pages/foundation/texts/translate'
import { richContentToPlainText } from '@shared/content/plain-text'
import type { Editor } from '@tiptap/core'
import { clsx } from 'clsx'
import { useAtomValue } from 'jotai'
import { type CSSProperties, type ReactNode, type Ref, useCallback, useState } from 'react'
import { createPortal } from 'react-dom'
import { NoteAnchors } from '../notes/anchors/note-anchors'
import { ShareSnippetHost } from '../snippets/share-snippet-host'

/**
 * The omitted host props are not for callers to set. `setContent`, `readOnly` and `editorStyle`
 * take the place of `onChange`, `editable` and `style`.
 */
type Props = Omit<
  RichTextEditorProps,
  'onChange' | 'editable' | 'variant' | 'style' | 'children'
> & {
  readonly ref?: Ref<EditorHandle>
  /** After each edit; see `onChange` of the host. */
  readonly setContent?: RichTextEditorProps['onChange']
  /** A stored document that this version cannot edit. It is shown, and never saved. */
  readonly unsupportedContent?: unknown
  readonly readOnly?: boolean
  readonly onOpenNoteInSidebar?: (noteId: number) => void
  readonly containerClassName?: string
  readonly editorStyle?: CSSProperties
  readonly fixedToolbarContainer?: HTMLElement | null
}

/** The editor for screens, with its toolbar, its images, and a preview of documents that it can't edit. */
export function BlockEditor(props: Props) {
  const { unsupportedContent, contentHash } = props
  // Null and undefined both mean that the document can be edited. Anything else, even an empty
  // string, leads to the preview.
  const isSupported = unsupportedContent === undefined || unsupportedContent === null
  return (
    <EditorErrorBoundary resetKey={contentHash}>
      {isSupported ? <EditableDocument {...props} /> : <UnsupportedDocument {...props} />}
    </EditorErrorBoundary>
  )
}

/**
 * Shows the words as plain text, with names looked up for the mentions. `setContent` is never
 * called here, which is what keeps the stored document from being overwritten. The
 * `whitespace-pre-wrap` class preserves line breaks that HTML would otherwise collapse.
 */
function UnsupportedDocument(props: Props) {
  const { unsupportedContent: content, headingActions, className, editorStyle } = props
  const { t } = useTranslation()
  const names = useMentionNames(useAtomValue(currentProjectIdAtom))
  return (
    <div className={clsx('tiptap', className)} style={editorStyle}>
      {headingActions}
      <p role="status" className="font-sans text-sm text-muted-foreground">
        {t('editor.unsupportedDocument')}
      </p>
      <p className="whitespace-pre-wrap">
        {richContentToPlainText(content, names, { keepTitle: true })}
      </p>
    </div>
  )
}

/**
 * `unsupportedContent` is taken out as `_` merely to keep it out of `props`, which are spread onto
 * the host. The other names taken out here are handled by this component or passed on under the
 * host's own names.
 */
function EditableDocument({
  ref,
  setContent,
  readOnly = false,
  containerClassName,
  editorStyle,
  fixedToolbarContainer,
  onOpenNoteInSidebar,
  unsupportedContent: _,
  ...props
}: Props) {
  const { t } = useTranslation()
  // Without preferences there is no fixed toolbar, and formatting is offered in the bubble menu.
  const {
    fixedEditorToolbar: fixedToolbar = false,
    fixedEditorToolbarPosition: fixedToolbarPosition = 'bottom',
    showBubbleMenuWithFixedToolbar = true,
  } = props.preferences ?? {}
  const currentProjectId = useAtomValue(currentProjectIdAtom)
  // The caller's project wins over the current one. If both are missing, the editor still works,
  // but without note anchors, snippet sharing and images.
  const projectId = props.projectId ?? currentProjectId
  // Shared by the buttons that ask for an image and the dialog that inserts it: `chooseImage` sets
  // it, and the dialog clears it through `onOpenChange`.
  const [isChoosingImage, setChoosingImage] = useState(false)
  const isDrawn = useIsDrawn()
  const { type, id } = props.currentEntity ?? {}
  // Notes are pinned in segments and concepts only.
  const owner = type && id && type !== 'folder' ? { type, id } : undefined
  // Anchors are locked if any one of the reasons holds: no owner to pin to, a read-only editor, or
  // the caller's wish.
  const noteAnchorsLocked = !owner || readOnly || Boolean(props.noteAnchorsLocked)
  const chooseImage = useCallback(() => setChoosingImage(true), [])
  // Undefined when an image couldn't be inserted; the toolbar and the host both receive this same
  // value.
  const onOpenImageSelector = projectId === null || readOnly ? undefined : chooseImage
  const { onSplitSegment } = props
  // Exists for segments only, and only if the caller can split them. The arrow calls
  // `onSplitSegment` without arguments, whatever it is given itself.
  const onSplitAtCaret = type === 'segment' && onSplitSegment ? () => onSplitSegment() : undefined
  // A function, since the editor is known only inside the host's children. `showTurnInto` is on
  // only when the bubble menu is switched off beside the fixed toolbar.
  const renderFixedToolbar = (editor: Editor) => (
    <FixedEditorToolbar position={fixedToolbarPosition} container={fixedToolbarContainer}>
      <FormattingToolbar
        editor={editor}
        showInsertActions
        showTurnInto={!showBubbleMenuWithFixedToolbar}
        noteAnchorsLocked={noteAnchorsLocked}
        onOpenImageSelector={onOpenImageSelector}
        onSplitSegment={onSplitSegment}
        onSplitAtCaret={onSplitAtCaret}
        onDefaultFontSizeChange={props.onDefaultFontSizeChange}
      />
    </FixedEditorToolbar>
  )
  // The props are spread first so that the values below them win: a caller's `noteAnchorsLocked`
  // is replaced by the combined one. The formatting bubble menu is turned off in a single case,
  // when the fixed toolbar is on and the preference doesn't want both. `typewriterMode` becomes
  // undefined when off, because React would write a false data attribute as the text "false", and
  // a selector for the bare attribute would still match.
  return (
    <div
      className={clsx('block-editor', containerClassName)}
      data-fixed-toolbar-anchor="true"
      data-typewriter-mode={props.preferences?.typewriterMode || undefined}
    >
      <RichTextEditor
        {...props}
        ref={ref}
        noteAnchorsLocked={noteAnchorsLocked}
        onChange={setContent}
        editable={!readOnly}
        style={editorStyle}
        placeholder={props.placeholder ?? t('editor.placeholders.block')}
        showBubbleMenu={!readOnly}
        showFormattingBubbleMenu={!fixedToolbar || showBubbleMenuWithFixedToolbar}
        onOpenImageSelector={onOpenImageSelector}
        onSplitAtCaret={onSplitAtCaret}
      >
        {editor => (
          <>
            {fixedToolbar && !readOnly && renderFixedToolbar(editor)}
            {projectId !== null && owner && (
              <NoteAnchors
                editor={editor}
                projectId={projectId}
                owner={owner}
                isLocked={noteAnchorsLocked}
                onOpenNoteInSidebar={onOpenNoteInSidebar}
              />
            )}
            {isDrawn && projectId !== null && (
              <>
                <ShareSnippetHost editor={editor} projectId={projectId} />
                <ImageInsertDialog
                  editor={editor}
                  projectId={projectId}
                  open={isChoosingImage}
                  onOpenChange={setChoosingImage}
                />
              </>
            )}
          </>
        )}
      </RichTextEditor>
    </div>
  )
}

type FixedToolbarProps = {
  readonly position: 'top' | 'bottom'
  /** The screen's container for the bar; without one, it is at the edge of the window. */
  readonly container?: HTMLElement | null
  readonly children: ReactNode
}

/**
 * Draws the bar in place, or moves it into the container through a portal. `data-in-flow` is
 * present only with a container, so styles can tell the two cases apart.
 */
function FixedEditorToolbar({ position, container, children }: FixedToolbarProps) {
  const bar = (
    <div
      className="editor-fixed-toolbar"
      data-keeps-focus=""
      data-position={position}
      data-in-flow={container ? true : undefined}
    >
      {children}
    </div>
  )
  // Even inside the container, the bar remains a child of the editor for React: context reaches
  // it, and its React events bubble up through the editor's components.
  return container ? createPortal(bar, container) : bar
}
