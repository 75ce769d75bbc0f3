import { useSortable } from '@dnd-kit/sortable'
import { useRenameSegment } from '@pages/features/segments/use-rename-segment'
import { useUpdateManuscriptEntry } from '@pages/foundation/data/manuscripts/manuscript-entries'
import { useNamesakeHints } from '@pages/foundation/data/mentions/namesakes'
import { DropIndicator } from '@pages/foundation/kit/drag/drop-indicator'
import { besideRow } from '@pages/foundation/kit/drag/use-drag-speech'
import { translate, useTranslation } from '@pages/foundation/texts/translate'
import { RowNameField } from '@pages/workspace/names/row-name-field'
import type { ManuscriptEntry } from '@shared/manuscript/records'
import { DEFAULT_EMPTY_SPACE_VARIANT } from '@shared/manuscript/vocabulary'
import { memo } from 'react'
import { useOpenManuscriptReader } from '../manuscript-state'
import { wordsText } from '../words-text'
import { ENTRY_DRAG } from './entry-drops'
import { ManuscriptEntryGlyph } from './entry-glyph'
import { ManuscriptEntryMenu } from './entry-menu'

export const entryDragId = ({ id }: ManuscriptEntry) => `${ENTRY_DRAG}-${id}`

export const rowIdOf = ({ id }: ManuscriptEntry) => `manuscript-row-${id}`

type RowProps = {
  readonly entry: ManuscriptEntry
  readonly chapterNumber: number | undefined
  readonly isSelected: boolean
  readonly dropSide: 'before' | 'after' | undefined
  /** When it appears. */
  readonly takesFocus: boolean
  readonly onBlur: () => void
  /** A title or a segment that was just made. */
  readonly isNaming: boolean
  readonly onNamed: (entryId: number) => void
  readonly onRemove: (entry: ManuscriptEntry) => void
}

function nameOf({ type, emptySpaceVariant, displayTitle, segmentName, title }: ManuscriptEntry) {
  if (type === 'empty_page_separator')
    return translate(`manuscript.panel.space.${emptySpaceVariant ?? DEFAULT_EMPTY_SPACE_VARIANT}`)
  const name = type === 'segment' ? displayTitle?.trim() || segmentName : title
  return name?.trim() || translate('common.shared.untitled')
}

/** Enter opens the reader at the entry; the space bar picks it up. */
export const ManuscriptEntryRow = memo(function ManuscriptEntryRow({
  entry,
  chapterNumber,
  isSelected,
  dropSide,
  takesFocus,
  onBlur,
  isNaming,
  onNamed,
  onRemove,
}: RowProps) {
  const name = nameOf(entry)
  const openReader = useOpenManuscriptReader()
  const { setNodeRef, setActivatorNodeRef, listeners, attributes, isDragging } = useSortable({
    id: entryDragId(entry),
    data: {
      type: ENTRY_DRAG,
      entryId: entry.id,
      sectionId: entry.sectionId,
      name,
      ...besideRow(name),
    },
  })
  return (
    <div ref={setNodeRef} className="manuscript-row" data-dragging={isDragging || undefined}>
      <button
        {...listeners}
        ref={setActivatorNodeRef}
        id={rowIdOf(entry)}
        type="button"
        className="manuscript-row-body"
        data-naming={isNaming || undefined}
        aria-label={isNaming ? name : undefined}
        aria-describedby={attributes['aria-describedby']}
        aria-current={isSelected}
        // biome-ignore lint/a11y/noAutofocus: the entry had it in the section that it came from
        autoFocus={takesFocus}
        onBlur={onBlur}
        onKeyDown={event => event.key === ' ' && listeners?.onKeyDown?.(event)}
        onClick={({ currentTarget, detail }) => {
          // for the reader: here, the blank that scrolls its pages would pick the chapter up
          if (detail > 0) currentTarget.blur()
          openReader(entry.manuscriptId, entry.id)
        }}
      >
        {entry.type === 'empty_page_separator' ? (
          <>
            <span className="w-8 flex-none border-t border-dashed border-muted-foreground/60" />
            <span className="truncate text-xs text-muted-foreground">{name}</span>
          </>
        ) : (
          <>
            <ManuscriptEntryGlyph type={entry.type} chapterNumber={chapterNumber} />
            {!isNaming && (
              <span className="grid">
                <span className="truncate" title={name}>
                  {name}
                </span>
                <Details entry={entry} />
              </span>
            )}
          </>
        )}
      </button>
      {isNaming && <NewNameField entry={entry} onClose={() => onNamed(entry.id)} />}
      <ManuscriptEntryMenu {...{ entry, name, onRemove }} />
      {dropSide && (
        <DropIndicator visible className={dropSide === 'before' ? '-top-px' : '-bottom-px'} />
      )}
    </div>
  )
})

type NewNameFieldProps = { readonly entry: ManuscriptEntry; readonly onClose: () => void }

function NewNameField({ entry, onClose }: NewNameFieldProps) {
  const { t } = useTranslation()
  const { id: entryId, manuscriptId, segmentId: id, title } = entry
  const { mutateAsync: update } = useUpdateManuscriptEntry(manuscriptId)
  const { mutateAsync: renameSegment } = useRenameSegment()
  return (
    <RowNameField
      name={title}
      label={t('sidebar.manuscripts.entry.titlePlaceholder')}
      onRename={async title => {
        if (id === null) await update({ entryId, title })
        else await renameSegment({ id, title })
      }}
      onClose={onClose}
      getRow={() => document.getElementById(rowIdOf(entry))}
    />
  )
}

function Details({ entry }: { readonly entry: ManuscriptEntry }) {
  const { t } = useTranslation()
  const hintOf = useNamesakeHints()
  const details = [
    entry.type === 'title' && t('manuscript.panel.meta.title'),
    entry.type === 'segment' && entry.publicationRole !== 'toc' && wordsText(entry.wordCount ?? 0),
    entry.showTitle === 0 && t('manuscript.panel.meta.titleHidden'),
    entry.segmentId && hintOf('segment', entry.segmentId),
  ]
  return (
    <span className="truncate text-xs font-normal text-muted-foreground">
      {details.filter(Boolean).join(' · ')}
    </span>
  )
}
