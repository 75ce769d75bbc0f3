/*
 * Lays out a folder's details as sections that can be reordered and hidden. The stored order from
 * the folder record goes into the section layout, which supplies the visible sections, the frame
 * of each and the props of the hiding control in the footer. Changes to the order go back into the
 * folder record, while the height of the description is kept by the caller.
 */
import { InspectorHeader } from '@pages/features/documents/inspector/inspector-header'
import { SidebarDisclosureSection } from '@pages/features/documents/inspector/sidebar-disclosure-section'
import { SidebarHideSectionsControl } from '@pages/features/documents/inspector/sidebar-hide-sections-control'
import { useSectionLayout } from '@pages/features/documents/inspector/use-section-layout'
import { useUpdateFolder } from '@pages/features/folders/use-update-folder'
import type { FolderPlanning } from '@pages/foundation/data/folders/planning-graphs'
import type { FolderRecord } from '@pages/foundation/data/folders/use-folder'
import { InspectorSurface } from '@pages/foundation/kit/inspector'
import { reportFailure } from '@pages/foundation/kit/popups/report-failure'
import { SidebarSectionSortableList } from '@pages/foundation/kit/sections/sidebar-section-sortable-list'
import { useTranslation } from '@pages/foundation/texts/translate'
import { DescriptionBox } from './description-box'
import { FolderDescriptionSection } from './folder-description-section'
import { FolderRelationshipsSection } from './folder-relationships-section'

/**
 * The full set of sections, given to the layout next to the stored order. The renderer below
 * treats whatever isn't 'relationships' as the description, so a third entry needs a branch of its
 * own there and a label in the footer.
 */
const FOLDER_SIDEBAR_SECTIONS = ['description', 'relationships'] as const

type FolderPlanningSidebarProps = {
  readonly folder: FolderRecord
  readonly segments: FolderPlanning['segments']
  /**
   * Undefined lets DescriptionBox fall back to its default of 240.
   */
  readonly descriptionHeight: number | undefined
  readonly onDescriptionHeightChange: (height: number) => void
}

/** What the writer keeps about a folder, in sections. */
export function FolderPlanningSidebar({
  folder,
  segments,
  descriptionHeight,
  onDescriptionHeightChange,
}: FolderPlanningSidebarProps) {
  const { t } = useTranslation()
  // The id is also the key of the description section, so switching folders mounts a new editor
  // and autosave instead of carrying their state from one folder to the next.
  const { id, sidebar_section_order: stored } = folder
  const { mutate: update } = useUpdateFolder()
  // The order is saved without waiting for it, so a failure is caught by the onError callback
  // rather than by a caller.
  const layout = useSectionLayout(stored, FOLDER_SIDEBAR_SECTIONS, order =>
    update({ id, sidebar_section_order: order }, { onError: reportFailure }),
  )
  return (
    <InspectorSurface variant="secondary">
      <InspectorHeader>{t('concept.sidebar.tabs.details')}</InspectorHeader>
      <div className="min-h-0 flex-1 overflow-y-auto">
        <SidebarSectionSortableList
          items={layout.visible}
          onReorder={layout.reorder}
          dropZoneIdPrefix="folder-section"
          renderSection={section =>
            section === 'relationships' ? (
              <FolderRelationshipsSection
                projectId={folder.project_id}
                segments={segments}
                frame={layout.frame(section)}
              />
            ) : (
              <SidebarDisclosureSection {...layout.frame(section)} title={t('common.description')}>
                <DescriptionBox
                  height={descriptionHeight}
                  onHeightChange={onDescriptionHeightChange}
                >
                  <FolderDescriptionSection key={id} folder={folder} />
                </DescriptionBox>
              </SidebarDisclosureSection>
            )
          }
        />
      </div>
      <footer className="flex-none px-2 py-1.5">
        <SidebarHideSectionsControl
          {...layout.hiding}
          labels={{
            description: t('common.description'),
            relationships: t('common.shared.relationships'),
          }}
        />
      </footer>
    </InspectorSurface>
  )
}
