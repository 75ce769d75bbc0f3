import { SortableContext } from '@dnd-kit/sortable'
import { useDeleteManuscriptEntry } from '@pages/foundation/data/manuscripts/manuscript-entries'
import { DeleteConfirmDialog } from '@pages/foundation/kit/delete-confirm-dialog'
import { reportFailure } from '@pages/foundation/kit/report-failure'
import { useTranslation } from '@pages/foundation/texts/translate'
import { entityPath } from '@shared/content/entity-path'
import type { ManuscriptDetail } from '@shared/manuscript/records'
import { MANUSCRIPT_SECTION_KINDS } from '@shared/manuscript/vocabulary'
import { useLocation } from '@tanstack/react-router'
import { useAtomValue } from 'jotai'
import { useState } from 'react'
import { manuscriptReaderTargetAtom, useOpenManuscriptReader } from '../manuscript-state'
import { entryDragId, ManuscriptEntryRow } from './entry-row'
import { ManuscriptSectionGroup } from './section-group'
import { useEntryDrops } from './use-entry-drops'

const rowsStayPut = () => null

/** The book in reading order. Running headers and footers are not listed: they belong to the rules. */
export function ManuscriptEntryList({ manuscript }: { readonly manuscript: ManuscriptDetail }) {
  const { t } = useTranslation()
  const { id, entries } = manuscript
  const { beside, movedId, forgetMoved } = useEntryDrops(manuscript)
  const openReader = useOpenManuscriptReader()
  const target = useAtomValue(manuscriptReaderTargetAtom)
  const isRead = useLocation({
    select: ({ pathname }) => pathname === entityPath('manuscript', id),
  })
  const [removingId, setRemovingId] = useState<number>()
  const { mutate: remove, isPending } = useDeleteManuscriptEntry(id)
  const forget = () => setRemovingId(undefined)
  const chapters = entries.filter(
    entry => entry.type === 'segment' && entry.sectionKind === 'body' && !entry.publicationRole,
  )
  const sections = MANUSCRIPT_SECTION_KINDS.flatMap(kind =>
    manuscript.sections.filter(each => each.kind === kind),
  )
  return (
    <>
      {sections.map(section => {
        const listed = entries.filter(
          ({ sectionKind, type }) =>
            sectionKind === section.kind && type !== 'header' && type !== 'footer',
        )
        return (
          <ManuscriptSectionGroup
            key={section.id}
            manuscript={manuscript}
            section={section}
            isEmpty={listed.length === 0}
          >
            <SortableContext items={listed.map(entryDragId)} strategy={rowsStayPut}>
              {listed.map(entry => (
                <ManuscriptEntryRow
                  key={entry.id}
                  entry={entry}
                  chapterNumber={chapters.indexOf(entry) + 1 || undefined}
                  isSelected={isRead && target?.entryId === entry.id}
                  dropSide={beside?.entryId === entry.id ? beside.side : undefined}
                  takesFocus={movedId === entry.id}
                  onBlur={forgetMoved}
                  onSelect={() => openReader(id, entry.id)}
                  onRemove={setRemovingId}
                />
              ))}
            </SortableContext>
          </ManuscriptSectionGroup>
        )
      })}
      <DeleteConfirmDialog
        open={removingId !== undefined}
        onOpenChange={forget}
        title={t('sidebar.manuscripts.entry.removeEntryConfirm')}
        description={t('sidebar.manuscripts.entry.removeEntryDescription')}
        confirmText={t('sidebar.manuscripts.entry.removeEntryConfirm')}
        loading={isPending}
        onConfirm={() =>
          removingId && remove(removingId, { onSuccess: forget, onError: reportFailure })
        }
      />
    </>
  )
}
