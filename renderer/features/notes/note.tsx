/*
 * Draws the card of a note and joins stored data with unsaved typing. The note comes from the prop
 * or from the card's own query; `useNoteContent` then puts unsaved text first, and the preview,
 * the title and the editable document are all derived from that one content. The document goes to
 * `NoteText`, while content that can't be edited is shown as its preview. A click on an empty part
 * of the card sets `isPressed`, which travels down as `autoFocus` until the editor reports that it
 * has the caret.
 */
import Delete02Icon from '@hugeicons/core-free-icons/Delete02Icon'
import { useMentionNames } from '@pages/foundation/data/mentions/current-names'
import { useNote } from '@pages/foundation/data/notes/notes'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { mergeClassNames } from '@pages/foundation/kit/class-names'
import { isInteractiveCardTarget } from '@pages/foundation/kit/drag/card-drag'
import { Glyph } from '@pages/foundation/kit/glyph'
import { DropdownMenuItem } from '@pages/foundation/kit/menus/dropdown-menu'
import { useTranslation } from '@pages/foundation/texts/translate'
import { typeMeanwhile } from '@pages/workspace/typing/typed-ahead'
import { deriveNoteLabel } from '@shared/content/note-label'
import type { AppNote } from '@shared/planning/note-record'
import {
  type ComponentProps,
  type CSSProperties,
  type MouseEvent,
  type ReactNode,
  useMemo,
  useState,
} from 'react'
import { DeleteNoteDialog } from './delete-note-dialog'
import { ExpandableContent } from './expandable-content'
import { useNoteExpanded } from './expanded-notes'
import { NoteActionsMenu } from './note-actions-menu'
import { notePreviewText, toNoteDocument } from './note-document'
import type { AutoFocus } from './note-editor'
import { NoteEditorLinkIndicator, NoteTags } from './note-footer'
import { NoteRecovery } from './note-recovery'
import { useNoteContent } from './note-saves'
import { NoteText } from './note-text'
import { type NoteSurfaceName, useNoteTint } from './note-tint'

/**
 * The least that a caller must have of a note. Without an anchor count the card assumes zero and
 * shows no link mark.
 */
export type ShownNote = Pick<AppNote, 'id' | 'content' | 'completed' | 'color'> &
  Partial<Pick<AppNote, 'editor_anchor_count'>>

type NoteProps = ComponentProps<'div'> &
  AutoFocus & {
    readonly note: ShownNote
    readonly projectId: number
    /** For a `note` from a query that saves don't patch: the card then reads the note itself. */
    readonly loadsOwnCopy?: boolean
    /** Of the collapsed preview. */
    readonly lines?: number
    /**
     * Tints the card when the note has no colour of its own.
     */
    readonly fallbackColor?: string | null
    readonly surface?: NoteSurfaceName
    /**
     * Only marks the card through `data-focused`; it is `autoFocus` that brings the caret.
     */
    readonly focused?: boolean
    /** Replaces the card's own confirmation. */
    readonly onRequestDelete?: () => void
    readonly menuItems?: ReactNode
    /** Replaces the tags and the anchor mark; `null` for no footer. */
    readonly footer?: ReactNode
  }

/** The card of a note, wherever notes are shown. Its text is edited in place. */
export function Note({
  note: given,
  projectId,
  loadsOwnCopy = false,
  lines = 4,
  fallbackColor,
  surface = 'default',
  focused,
  autoFocus,
  onAutoFocused,
  onRequestDelete,
  menuItems,
  footer,
  children,
  className,
  style,
  ...element
}: NoteProps) {
  const { t } = useTranslation()
  // A hook can't be called conditionally, so `enabled` decides whether the card sends a request.
  const { data: ownCopy } = useNote(given.id, { enabled: loadsOwnCopy })
  // The given note stands in until the own copy has arrived. `loadsOwnCopy` is tested here too,
  // because a disabled query can still return cached data.
  const note = (loadsOwnCopy && ownCopy) || given
  const { id, completed } = note
  const content = useNoteContent(note)
  // The memo does more than save parsing: the effect in `StaticText` depends on the identity of
  // the document, so a new object at each render would draw the text again each time.
  const document = useMemo(() => toNoteDocument(content), [content])
  const names = useMentionNames(projectId)
  const preview = notePreviewText(content, names)
  const title = deriveNoteLabel(content, names, id)
  const tint = useNoteTint(note.color ?? fallbackColor, surface)
  const [isExpanded, setExpanded] = useNoteExpanded(id)
  const [isDeleting, setDeleting] = useState(false)
  // True from a click on the card until the editor has taken the caret.
  const [isPressed, setPressed] = useState(false)
  /** A click on the empty part of a card focuses its text. */
  const resumeWriting = ({ target, currentTarget }: MouseEvent) => {
    // React also passes up clicks from popups that are its children but stand elsewhere in the
    // DOM, and from cards nested in this one. For those the nearest card is not `currentTarget`,
    // so they are ignored.
    const isOwn =
      target instanceof Element && target.closest('[data-slot="note"]') === currentTarget
    // Finds nothing when the content can't be edited, as there is no text to focus then. `:scope
    // >` keeps the search to this card's own text and out of cards passed as `children`.
    const hasText = currentTarget.querySelector(':scope > .expandable .note-editor-wrapper')
    if (!isOwn || !hasText || isInteractiveCardTarget(target, currentTarget)) return
    // The counterpart of `takeTyping` in `NoteEditor`: keys pressed before the editor is ready go
    // into the note.
    void typeMeanwhile(() => setPressed(true))
  }
  // Without the reset, a later click would set `true` again, change no state and so bring no
  // focus.
  const onFocused = () => {
    setPressed(false)
    onAutoFocused?.()
  }
  // `element` is spread after `onClick`, so a caller's own handler replaces `resumeWriting`, and a
  // caller's `style` wins over the tint. The key on `NoteText` gives another note a fresh editor,
  // since its waking state and its text belong to one id. The card's own dialog opens only without
  // `onRequestDelete`, because nothing else sets `isDeleting`.
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: the text has the keys already
    // biome-ignore lint/a11y/useKeyWithClickEvents: the text has the keys already
    <div
      data-slot="note"
      data-note-card={id}
      data-completed={completed || undefined}
      data-focused={focused || undefined}
      data-tinted={tint ? '' : undefined}
      className={mergeClassNames('planning-card note-card', className)}
      style={{ ...(tint && tintStyle(tint)), ...style }}
      onClick={resumeWriting}
      {...element}
    >
      <ExpandableContent
        preview={preview}
        lines={lines}
        expanded={isExpanded}
        onExpandedChange={setExpanded}
      >
        {document ? (
          <NoteText
            key={id}
            noteId={id}
            content={document}
            autoFocus={autoFocus || isPressed}
            onAutoFocused={onFocused}
          />
        ) : (
          <p className="whitespace-pre-line" title={t('editor.unsupportedDocument')}>
            {preview}
          </p>
        )}
      </ExpandableContent>
      <div className="note-corner">
        {completed && (
          <span role="img" aria-label={t('common.completed')} className="note-done">
            <Glyph name="check" />
          </span>
        )}
        <NoteActionsMenu note={note} title={title}>
          {menuItems}
          <DropdownMenuItem
            variant="destructive"
            onClick={onRequestDelete ?? (() => setDeleting(true))}
          >
            <LineIcon icon={Delete02Icon} />
            {t('common.delete')}
          </DropdownMenuItem>
        </NoteActionsMenu>
      </div>
      {document && <NoteRecovery noteId={id} content={document} />}
      {children}
      {footer !== null && (
        <div data-slot="note-footer" className="card-footer">
          {footer ?? <NoteTags projectId={projectId} noteId={id} title={title} />}
          <NoteEditorLinkIndicator count={note.editor_anchor_count ?? 0} />
        </div>
      )}
      {isDeleting && (
        <DeleteNoteDialog projectId={projectId} noteId={id} onClose={() => setDeleting(false)} />
      )}
    </div>
  )
}

/**
 * The custom properties redefine theme tokens for everything inside the card, so its parts become
 * readable on the tint without knowing of it. Muted text gets the full text colour too.
 * `CSSProperties` has no custom properties, hence the cast.
 */
const tintStyle = ({ background, border, text }: NonNullable<ReturnType<typeof useNoteTint>>) =>
  ({
    backgroundColor: background,
    '--border': border,
    '--foreground': text,
    '--muted-foreground': text,
  }) as CSSProperties
