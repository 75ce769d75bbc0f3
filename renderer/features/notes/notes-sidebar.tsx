/*
 * Lists the notes of one entity, creates new ones and passes on a changed order. Two ids say where
 * the writer goes on: `newNoteId`, set after a note was created here, and `focusedNoteId`, handed
 * in by the parent. The card of either is scrolled into view and gets the caret. For the parent's
 * note the section is also unfolded, and after two seconds `onFocusedNoteHandled` tells the parent
 * that it can drop the id.
 */
import { useCreateNote, useEntityNotes, useReorderNotes } from '@pages/foundation/data/notes/notes'
import { Button } from '@pages/foundation/kit/button'
import { Glyph } from '@pages/foundation/kit/glyph'
import { InlineLoadFailure } from '@pages/foundation/kit/loading/inline-load-failure'
import { Skeleton } from '@pages/foundation/kit/loading/skeleton'
import { attempt } from '@pages/foundation/kit/popups/report-failure'
import { useTranslation } from '@pages/foundation/texts/translate'
import { typeMeanwhile } from '@pages/workspace/typing/typed-ahead'
import type { DocumentKind } from '@shared/content/rich-content'
import { emptyDocument } from '@shared/content/rich-content'
import { type ComponentProps, useEffect, useEffectEvent, useState } from 'react'
import { SidebarDisclosureSection } from '../documents/inspector/sidebar-disclosure-section'
import { Note } from './note'
import { SortableNoteList } from './sortable-note-list'

type NotesSidebarProps = Pick<
  ComponentProps<typeof SidebarDisclosureSection>,
  'visibilityOverlay'
> & {
  readonly entityType: DocumentKind
  readonly entityId: number
  readonly projectId: number
  readonly variant?: 'default' | 'secondary'
  /** A note to scroll to and mark. */
  readonly focusedNoteId?: number | null
  /**
   * The mark is drawn from `focusedNoteId` itself, so it stays until the parent changes that id in
   * answer to this call.
   */
  readonly onFocusedNoteHandled?: () => void
}

const FOCUS_MARK_MS = 2000

/** The notes of a segment or concept, as a section of its inspector. */
export function NotesSidebar(props: NotesSidebarProps) {
  const { t } = useTranslation()
  const { entityType, entityId, projectId, focusedNoteId } = props
  const entity = { type: entityType, id: entityId }
  const isSecondary = props.variant === 'secondary'
  const query = useEntityNotes(entity)
  const { data: notes, isLoading } = query
  // `mutateAsync`, because `addNote` needs the id from the result. Reordering has no next step
  // here, so `mutate` is enough.
  const { mutateAsync: create } = useCreateNote(projectId)
  const { mutate: reorder } = useReorderNotes(projectId)
  const [isCollapsed, setCollapsed] = useState(false)
  const [newNoteId, setNewNoteId] = useState<number | null>(null)
  /** The writer goes on in these: in a new one, which stands below all others, or in one that was opened in the text. */
  const called = [newNoteId, focusedNoteId]

  // Calls the newest callback without being a dependency, so a render of the parent doesn't start
  // the two seconds again.
  const reportHandled = useEffectEvent(() => props.onFocusedNoteHandled?.())
  // A new id cancels the timer of the one before, which would otherwise end the new mark too
  // early. Asking for the same note again does nothing until the parent has cleared the id in
  // between.
  useEffect(() => {
    if (!focusedNoteId) return
    setCollapsed(false)
    const timer = setTimeout(() => reportHandled(), FOCUS_MARK_MS)
    return () => clearTimeout(timer)
  }, [focusedNoteId])

  // Unfolds the section before the request, so the new card has a place to appear. `typeMeanwhile`
  // spans the request, and the new editor takes over what was typed. If creating fails,
  // `newNoteId` stays as it was and no card gets the caret.
  const addNote = () => {
    setCollapsed(false)
    void attempt(async () => {
      const note = await typeMeanwhile(() => create({ content: emptyDocument, entity }))
      setNewNoteId(note.id)
    })
  }
  // `empty` is true only for a loaded list without notes: before that, `notes?.length` is
  // `undefined`, and placeholders show the loading. `onAutoFocused` clears `newNoteId`, so a new
  // note is called once, and one that is drawn again later doesn't pull the caret back.
  return (
    <SidebarDisclosureSection
      title={t('common.shared.notes')}
      variant={isSecondary ? 'secondary' : 'primary'}
      contentId={`sidebar-notes-content-${entityType}-${entityId}`}
      collapsed={isCollapsed}
      onToggleCollapsed={() => setCollapsed(!isCollapsed)}
      visibilityOverlay={props.visibilityOverlay}
      empty={notes?.length === 0}
      emptyDescription={t('segment.notes.emptyDescription')}
      headerAction={
        <Button
          variant="ghost"
          size="iconXs"
          tooltip={t('segment.notes.createNote')}
          data-one-click
          onClick={addNote}
        >
          <Glyph name="plus" />
        </Button>
      }
    >
      <InlineLoadFailure queries={[query]} text={t('segment.notes.loadFailed')} />
      {isLoading && <NotePlaceholders />}
      <SortableNoteList
        notes={notes ?? []}
        onReorder={reorder}
        renderNote={(note, dragProps) => (
          <Note
            {...dragProps}
            ref={called.includes(note.id) ? reveal : undefined}
            note={note}
            projectId={projectId}
            surface={isSecondary ? 'secondary-sidebar' : 'default'}
            focused={note.id === focusedNoteId}
            autoFocus={called.includes(note.id)}
            onAutoFocused={() => setNewNoteId(null)}
          />
        )}
      />
    </SidebarDisclosureSection>
  )
}

/**
 * Defined outside the component so that it stays the same function. React calls a ref again
 * whenever the function changes, and an inline one would scroll back to the card at each render.
 * It gets `null` when the card goes, and `nearest` doesn't move a card that is already in full
 * view.
 */
function reveal(card: HTMLElement | null): void {
  card?.scrollIntoView({ block: 'nearest' })
}

const NotePlaceholders = () => (
  <div className="loading-place grid gap-2">
    <Skeleton className="h-14" />
    <Skeleton className="h-14" />
    <Skeleton className="h-14" />
  </div>
)
