/*
 * Shows an anchored note in a popover at its marked passage, as static text or in a `NoteEditor`,
 * depending on `preview.mode`. The mode and the closing belong to the caller, which is asked
 * through `onModeChange` and `onClose`. The content is turned into a document first; if that
 * yields none, a text preview takes its place and editing is unavailable.
 */
import PencilEdit02Icon from '@hugeicons/core-free-icons/PencilEdit02Icon'
import SidebarRightIcon from '@hugeicons/core-free-icons/SidebarRightIcon'
import StickyNote02Icon from '@hugeicons/core-free-icons/StickyNote02Icon'
import Tick02Icon from '@hugeicons/core-free-icons/Tick02Icon'
import Unlink04Icon from '@hugeicons/core-free-icons/Unlink04Icon'
import type { IconSvgElement } from '@hugeicons/react'
import { StaticRichTextContent } from '@pages/editor/reader/static-rich-text-content'
import { useMentionNames } from '@pages/foundation/data/mentions/current-names'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { Button, type ButtonProps } from '@pages/foundation/kit/button'
import { Popover, PopoverContent, PopoverTitle } from '@pages/foundation/kit/popups/popover'
import { attempt } from '@pages/foundation/kit/popups/report-failure'
import { noteSaveKey } from '@pages/foundation/saves/save-keys'
import { runEditorSave } from '@pages/foundation/saves/save-registry'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { NoteEditorAnchor } from '@shared/planning/note-record'
import type { Editor } from '@tiptap/core'
import { useMemo } from 'react'
import { notePreviewText, toNoteDocument } from '../note-document'
import { NoteEditor } from '../note-editor'
import { useNoteContent } from '../note-saves'
import { selectorOf } from './anchor-marks'
import type { AnchorPreview } from './use-anchor-preview'

type NoteAnchorPreviewProps = {
  readonly editor: Editor
  readonly anchor: NoteEditorAnchor
  readonly preview: AnchorPreview
  readonly isDeleting: boolean
  readonly onModeChange: (mode: AnchorPreview['mode']) => void
  /**
   * Without this callback the button is left out too, as on a locked branch.
   */
  readonly onDelete?: () => void
  readonly onOpenNoteInSidebar?: (noteId: number) => void
  /**
   * The popover lies outside the marked words, so entering it must cancel the close that leaving
   * them has scheduled.
   */
  readonly onPointerEnter: () => void
  readonly onPointerLeave: () => void
  readonly onClose: () => void
}

/** An anchored note below its passage. What is typed here is saved however the preview closes. */
export function NoteAnchorPreview({ editor, anchor, preview, ...props }: NoteAnchorPreviewProps) {
  const { t } = useTranslation()
  const noteId = anchor.note_id
  const content = useNoteContent(anchor.note)
  const names = useMentionNames(anchor.note.project_id)
  // Memoized so that a render for another reason, such as a mode change, hands on the same
  // document.
  const document = useMemo(() => toNoteDocument(content), [content])
  // A new note opens straight in the editor; "new" differs from "editing" just in what the caller
  // does when it ends.
  const isEditing = preview.mode === 'editing' || preview.mode === 'new'
  // The editor replaces a mark's element when the text around it changes.
  const passage = () =>
    preview.element?.isConnected
      ? preview.element
      : editor.view.dom.querySelector(selectorOf(anchor))

  // Runs the save registered under this note's key. If it fails, the mode stays, and with it the
  // editor and what was typed.
  const save = async () => {
    if (!(await attempt(() => runEditorSave(noteSaveKey(noteId))))) return
    // Focus returns to the document before the mode change removes the note's editor, which would
    // otherwise take the focus down with it.
    editor.view.focus()
    // Pinned and not "hover", so the preview stays when the pointer leaves.
    props.onModeChange('pinned')
  }
  const close = (reason: string) => {
    // Focus may move elsewhere, for example to the note's card in the inspector, without closing
    // the preview.
    if (reason === 'focus-out') return
    // Escape puts the caret back into the document; for other reasons, such as a press outside,
    // focus stays where the user took it.
    if (reason === 'escape-key') editor.view.focus()
    props.onClose()
  }
  // as on a note's card: who presses its words wants to write there
  const editUnlessSelecting = () => {
    // Dragging across the words leaves a selection to copy, so just a click with a collapsed
    // selection starts editing.
    if (document && getSelection()?.isCollapsed) props.onModeChange('editing')
  }
  // Open as long as it is mounted. Initial focus is off because a mere hover can open it, and that
  // must not take the caret from the document.
  return (
    <Popover open onOpenChange={(_, { reason }) => close(reason)}>
      <PopoverContent
        anchor={passage}
        initialFocus={false}
        hideWhenDetached
        className="gap-1 px-3 pt-1.5 pb-3"
        onPointerEnter={props.onPointerEnter}
        onPointerLeave={props.onPointerLeave}
      >
        <header className="-me-1.5 flex items-center gap-0.5 text-muted-foreground">
          <LineIcon icon={StickyNote02Icon} size={14} />
          <PopoverTitle className="ms-1 flex-1 text-xs" data-keeps-focus="">
            {t('common.note')}
          </PopoverTitle>
          {props.onDelete && (
            <Action
              icon={Unlink04Icon}
              tooltip={t('notes.anchor.delete')}
              disabled={props.isDeleting}
              onClick={props.onDelete}
            />
          )}
          {props.onOpenNoteInSidebar && (
            <Action
              icon={SidebarRightIcon}
              tooltip={t('notes.anchor.openInSidebar')}
              onClick={() => props.onOpenNoteInSidebar?.(noteId)}
            />
          )}
          <Action
            icon={isEditing ? Tick02Icon : PencilEdit02Icon}
            tooltip={t(isEditing ? 'notes.anchor.save' : 'notes.anchor.edit')}
            disabled={!document}
            onClick={isEditing ? save : () => props.onModeChange('editing')}
          />
        </header>
        {isEditing && document ? (
          <div className="note-editor-wrapper max-h-64 overflow-y-auto">
            <NoteEditor noteId={noteId} content={document} autoFocus />
          </div>
        ) : (
          // biome-ignore lint/a11y: the button above does the same by keyboard
          <div className="line-clamp-4" onClick={editUnlessSelecting}>
            {document ? (
              <StaticRichTextContent content={document} className="note-text" />
            ) : (
              notePreviewText(content, names)
            )}
          </div>
        )}
      </PopoverContent>
    </Popover>
  )
}

/**
 * The caller's props are spread last, so they win over the variant and size given here.
 */
const Action = ({ icon, ...button }: ButtonProps & { readonly icon: IconSvgElement }) => (
  <Button variant="ghost" size="iconXs" {...button}>
    <LineIcon icon={icon} size={14} />
  </Button>
)
