import { useIsDrawn } from '@pages/editor/host/use-is-drawn'
import { sortByBook } from '@pages/foundation/data/files/book-order'
import { useProjectFiles } from '@pages/foundation/data/files/project-files'
import { useBacklinks, useOutgoingLinks } from '@pages/foundation/data/links/document-links'
import { InlineLoadFailure } from '@pages/foundation/kit/loading/inline-load-failure'
import { useTranslation } from '@pages/foundation/texts/translate'
import { type DocumentOwner, documentKey } from '@shared/documents/document-owner'
import { type ComponentProps, memo, useState } from 'react'
import { NotePopover } from '../../notes/note-popover'
import { type OpenNote, type Reference, ReferenceEntry } from './reference-entry'
import './references.css'

type ShownNote = Pick<ComponentProps<typeof NotePopover>, 'noteId' | 'anchor'>

type Props = DocumentOwner & {
  readonly projectId: number
  /** What the references lie on, as hex. */
  readonly surface: string
}

/**
 * The links and backlinks below a document; nothing if there are none. Pass a key for each document, so that its text
 * renders first.
 */
export const EntityReferencesSection = memo(function EntityReferencesSection(props: Props) {
  return useIsDrawn() && <References {...props} />
})

function References({ projectId, surface, ...owner }: Props) {
  const { t } = useTranslation()
  const outgoing = useOutgoingLinks(projectId, owner)
  const incoming = useBacklinks(projectId, owner)
  const files = useProjectFiles(projectId)
  // Kept here, since the entry is removed when its link is deleted in the open note.
  const [openNote, setOpenNote] = useState<ShownNote | null>(null)
  const references = (outgoing.data ?? []).map(
    (link): Reference => ({
      ...link,
      type: link.targetType,
      id: link.targetId,
      name: link.targetName,
      icon: link.targetIcon,
      color: link.targetTypeColor,
      typeColor: link.targetInheritedTypeColor,
      url: link.targetUrl,
      domain: link.targetDomain,
    }),
  )
  const backlinks = (incoming.data ?? [])
    .filter(link => `${link.sourceType}:${link.sourceId}` !== documentKey(owner))
    .map(
      (link): Reference => ({
        ...link,
        type: link.sourceType,
        id: link.sourceId,
        name: link.sourceName,
        icon: link.sourceIcon,
        color: link.sourceTypeColor,
        typeColor: link.sourceInheritedTypeColor,
      }),
    )
  const isEmpty = references.length + backlinks.length === 0
  if (isEmpty && !openNote && !outgoing.isError && !incoming.isError) return null
  const onOpenNote: OpenNote = (noteId, entry) => {
    const place = entry.getBoundingClientRect()
    setOpenNote({ noteId, anchor: { getBoundingClientRect: () => place } })
  }
  return (
    <div className="references-pane">
      <InlineLoadFailure queries={[outgoing, incoming]} text={t('editor.references.loadError')} />
      <ReferenceList
        title={t('editor.references.outgoing')}
        items={references}
        {...{ surface, onOpenNote }}
      />
      <ReferenceList
        title={t('editor.references.incoming')}
        items={files.data ? sortByBook(backlinks, files.data) : backlinks}
        {...{ surface, onOpenNote }}
      />
      {openNote && (
        <NotePopover {...openNote} projectId={projectId} onClose={() => setOpenNote(null)} />
      )}
    </div>
  )
}

type ListProps = {
  readonly title: string
  readonly items: readonly Reference[]
  readonly surface: string
  readonly onOpenNote: OpenNote
}

const ReferenceList = ({ title, items, ...entry }: ListProps) =>
  items.length > 0 && (
    <section aria-label={title}>
      <h2 className="mb-2 text-xs font-semibold text-muted-foreground">{title}</h2>
      <ol className="grid grid-cols-1 gap-1.5">
        {items.map((item, index) => (
          <ReferenceEntry
            key={`${item.type}:${item.id}`}
            reference={item}
            number={index + 1}
            {...entry}
          />
        ))}
      </ol>
    </section>
  )
