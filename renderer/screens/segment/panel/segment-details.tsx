import { AttributesSection } from '@pages/features/attributes/attributes-section'
import { SidebarHideSectionsControl } from '@pages/features/documents/inspector/sidebar-hide-sections-control'
import type { DocumentPanelState } from '@pages/features/documents/inspector/use-document-panel'
import { useSectionLayout } from '@pages/features/documents/inspector/use-section-layout'
import { NotesSidebar } from '@pages/features/notes/notes-sidebar'
import { RelationshipsSection } from '@pages/features/relationships/relationships-section'
import { useUpdateSegment } from '@pages/features/segments/use-update-segment'
import type { SegmentRecord } from '@pages/foundation/data/documents/entity-records'
import { reportFailure } from '@pages/foundation/kit/popups/report-failure'
import { SidebarSectionSortableList } from '@pages/foundation/kit/sections/sidebar-section-sortable-list'
import { useTranslation } from '@pages/foundation/texts/translate'
import { type ReactNode, useEffect, useEffectEvent } from 'react'
import { ReferenceImagesSection } from './reference-images-section'

const SECTIONS = ['attributes', 'reference-images', 'connections', 'notes'] as const

type Section = (typeof SECTIONS)[number]

type Props = { readonly segment: SegmentRecord; readonly panel: DocumentPanelState }

/** What the writer keeps about a segment, in sections that can be ordered, folded and hidden. */
export function SegmentDetails({ segment, panel }: Props) {
  const { t } = useTranslation()
  const { id, name, project_id: projectId } = segment
  const owner = { type: 'segment', id } as const
  const { mutate: update } = useUpdateSegment()
  const layout = useSectionLayout(segment.sidebar_section_order, SECTIONS, order =>
    update({ id, sidebar_section_order: order }, { onError: reportFailure }),
  )
  // shows the notes even if the section is hidden, since one was opened from the text
  const isNoteHidden = panel.focusedNoteId !== null && !layout.visible.includes('notes')
  const unhideNotes = useEffectEvent(() => layout.hiding.onUnhide('notes'))
  useEffect(() => {
    if (isNoteHidden) unhideNotes()
  }, [isNoteHidden])
  const sections: Readonly<Record<Section, ReactNode>> = {
    attributes: (
      <AttributesSection owner={owner} projectId={projectId} frame={layout.frame('attributes')} />
    ),
    'reference-images': (
      <ReferenceImagesSection segment={segment} frame={layout.frame('reference-images')} />
    ),
    connections: (
      <RelationshipsSection
        projectId={projectId}
        entity={{
          ...owner,
          name,
          typeColor: segment.folderColor ?? segment.editor_background_color,
        }}
        frame={layout.frame('connections')}
      />
    ),
    notes: (
      <NotesSidebar
        variant="secondary"
        projectId={projectId}
        entityType="segment"
        entityId={id}
        visibilityOverlay={layout.frame('notes').visibilityOverlay}
        focusedNoteId={panel.focusedNoteId}
        onFocusedNoteHandled={panel.onFocusedNoteHandled}
      />
    ),
  }
  const labels: Readonly<Record<Section, string>> = {
    attributes: t('common.shared.attributes'),
    'reference-images': t('concept.referenceImages.title'),
    connections: t('common.shared.connections'),
    notes: t('common.shared.notes'),
  }
  return (
    <>
      <div className="min-h-0 flex-1 overflow-x-hidden overflow-y-auto">
        <SidebarSectionSortableList
          items={layout.visible}
          onReorder={layout.reorder}
          dropZoneIdPrefix="segment-section"
          renderSection={section => sections[section as Section]}
        />
      </div>
      <footer className="flex-none px-2 py-1.5">
        <SidebarHideSectionsControl {...layout.hiding} labels={labels} />
      </footer>
    </>
  )
}
