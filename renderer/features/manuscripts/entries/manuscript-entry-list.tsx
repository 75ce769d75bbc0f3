import { useDeleteManuscriptEntry } from '@pages/foundation/data/manuscripts/manuscript-entries'
import { DeleteConfirmDialog } from '@pages/foundation/kit/popups/delete-confirm-dialog'
import { reportFailure } from '@pages/foundation/kit/popups/report-failure'
import { useTranslation } from '@pages/foundation/texts/translate'
import { entityPath } from '@shared/content/entity-path'
import type { ManuscriptDetail, ManuscriptEntry } from '@shared/manuscript/records'
import { MANUSCRIPT_SECTION_KINDS } from '@shared/manuscript/vocabulary'
import { useLocation } from '@tanstack/react-router'
import { useAtomValue } from 'jotai'
import { useCallback, useMemo, useState } from 'react'
import { manuscriptReaderTargetAtom } from '../manuscript-state'
import { ManuscriptEntryRow } from './entry-row'
import { ManuscriptSectionEntries } from './section-entries'
import { ManuscriptSectionGroup } from './section-group'
import { useEntryDrops } from './use-entry-drops'

/** Running headers and footers are not: they belong to the rules. */
const isListed = ({ type }: ManuscriptEntry) => type !== 'header' && type !== 'footer'

function listSections({ sections, entries }: ManuscriptDetail) {
  return MANUSCRIPT_SECTION_KINDS.flatMap(kind => {
    const listed = entries.filter(entry => isListed(entry) && entry.sectionKind === kind)
    return sections.filter(each => each.kind === kind).map(section => ({ section, listed }))
  })
}

/** The book in reading order. */
export function ManuscriptEntryList({ manuscript }: { readonly manuscript: ManuscriptDetail }) {
  const { t } = useTranslation()
  const { id, entries } = manuscript
  const { beside, movedId, forgetMoved } = useEntryDrops(manuscript)
  const target = useAtomValue(manuscriptReaderTargetAtom)
  const isRead = useLocation({
    select: ({ pathname }) => pathname === entityPath('manuscript', id),
  })
  const [namingId, setNamingId] = useState<number>()
  // the writer may be at the next name before this one is stored
  const onNamed = useCallback(
    (entryId: number) => setNamingId(now => (now === entryId ? undefined : now)),
    [],
  )
  const [removing, setRemoving] = useState<ManuscriptEntry>()
  const { mutate: remove, isPending } = useDeleteManuscriptEntry(id)
  const forget = () => setRemoving(undefined)
  const confirmRemoval = () => {
    if (removing) remove(removing.id, { onSuccess: forget, onError: reportFailure })
  }
  // a scene without a title of its own runs on from the one before
  const chapters = entries.filter(
    ({ type, sectionKind, publicationRole, showTitle }) =>
      type === 'segment' && sectionKind === 'body' && !publicationRole && showTitle !== 0,
  )
  const sections = useMemo(() => listSections(manuscript), [manuscript])
  return (
    <>
      {sections.map(({ section, listed }) => (
        <ManuscriptSectionGroup
          key={section.id}
          manuscript={manuscript}
          section={section}
          onNew={setNamingId}
          entryCount={listed.length}
        >
          <ManuscriptSectionEntries
            label={t(`manuscript.panel.sections.${section.kind}`)}
            entries={listed}
            keptIds={[movedId, namingId, beside?.entryId]}
            renderEntry={entry => (
              <ManuscriptEntryRow
                entry={entry}
                chapterNumber={chapters.indexOf(entry) + 1 || undefined}
                isSelected={isRead && target?.entryId === entry.id}
                dropSide={beside?.entryId === entry.id ? beside.side : undefined}
                takesFocus={movedId === entry.id}
                onBlur={forgetMoved}
                isNaming={namingId === entry.id}
                onNamed={onNamed}
                onRemove={setRemoving}
              />
            )}
          />
        </ManuscriptSectionGroup>
      ))}
      <DeleteConfirmDialog
        open={removing !== undefined}
        onOpenChange={forget}
        title={t('sidebar.manuscripts.entry.removeEntryConfirm')}
        description={t('sidebar.manuscripts.entry.removeEntryDescription')}
        confirmText={t('sidebar.manuscripts.entry.removeEntryConfirm')}
        loading={isPending}
        onConfirm={confirmRemoval}
      />
    </>
  )
}
