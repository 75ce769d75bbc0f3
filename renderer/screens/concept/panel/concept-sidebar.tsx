/*
 * Puts a concept's sections, notes and voices into the tabs of the inspector. The panel state
 * comes from outside and holds the chosen tab and the focused note, so neither is reset by the
 * keys when the concept changes. A concept in the trash keeps its three tabs, but a notice takes
 * the place of the voices.
 */
import { DialogueNote } from '@pages/features/dialogue/dialogue-status'
import { InspectorTabs } from '@pages/features/documents/inspector/inspector-tabs'
import type { DocumentPanelState } from '@pages/features/documents/inspector/use-document-panel'
import { NotesSidebar } from '@pages/features/notes/notes-sidebar'
import type { ConceptRecord } from '@pages/foundation/data/documents/entity-records'
import { useTranslation } from '@pages/foundation/texts/translate'
import { ConceptVoicesTab } from '../voices/concept-voices-tab'
import { ConceptSidebarSections } from './concept-sidebar-sections'

type Props = { readonly concept: ConceptRecord; readonly panel: DocumentPanelState }

/** The tabs beside a concept. Their content has a key: nothing half typed passes to the next concept. */
export function ConceptSidebar({ concept, panel }: Props) {
  const { t } = useTranslation()
  // The key sits on the scrolling element, so another concept starts with fresh notes and also at
  // the top of the list.
  const notes = (
    <div key={concept.id} className="min-h-0 flex-1 overflow-y-auto">
      <NotesSidebar
        variant="secondary"
        projectId={concept.project_id}
        entityType="concept"
        entityId={concept.id}
        focusedNoteId={panel.focusedNoteId}
        onFocusedNoteHandled={panel.onFocusedNoteHandled}
      />
    </div>
  )
  // The tab is controlled: its value is read from the panel and each change goes back there, with
  // no copy kept here.
  return (
    <InspectorTabs
      value={panel.tab}
      onValueChange={panel.setTab}
      tabs={[
        {
          value: 'content',
          label: t('common.shared.content'),
          content: <ConceptSidebarSections key={concept.id} concept={concept} />,
        },
        { value: 'notes', label: t('common.shared.notes'), content: notes },
        {
          value: 'voices',
          label: t('concept.sidebar.tabs.voices'),
          // Not for concepts in the trash: the analysis only includes live ones.
          content: concept.deleted_at ? (
            <DialogueNote className="px-3">{t('concept.deletedNotice.message')}</DialogueNote>
          ) : (
            <ConceptVoicesTab
              key={concept.id}
              projectId={concept.project_id}
              conceptId={concept.id}
            />
          ),
        },
      ]}
    />
  )
}
