/*
 * Draws the sections of a concept's sidebar in the order stored with the concept, and leaves out
 * those that are hidden. The visibility settings are read first, and a placeholder stands in until
 * they are there. The layout then combines them with the stored order and gives each section its
 * frame. Sections send their changes back through one shared onChange, which also saves a new
 * order after dragging. For a concept in the trash the list is inert and the customisation button
 * is disabled, so it can be read but not changed.
 */
import Settings02Icon from '@hugeicons/core-free-icons/Settings02Icon'
import { AttributeImportPicker } from '@pages/features/attributes/attribute-import-picker'
import { AttributesSection } from '@pages/features/attributes/attributes-section'
import { ConceptSidebarCustomisationPanel } from '@pages/features/concepts/customisation/customisation-panel'
import { SectionsPlaceholder } from '@pages/features/concepts/customisation/sections-placeholder'
import { useUpdateConcept } from '@pages/features/concepts/use-update-concept'
import { useSectionLayout } from '@pages/features/documents/inspector/use-section-layout'
import { RelationshipsSection } from '@pages/features/relationships/relationships-section'
import { useSidebarVisibility } from '@pages/foundation/data/concepts/sidebar-visibility'
import type { ConceptRecord } from '@pages/foundation/data/documents/entity-records'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { Button } from '@pages/foundation/kit/button'
import { Popover, PopoverContent, PopoverTrigger } from '@pages/foundation/kit/popups/popover'
import { attempt } from '@pages/foundation/kit/popups/report-failure'
import { SidebarSectionSortableList } from '@pages/foundation/kit/sections/sidebar-section-sortable-list'
import { useTranslation } from '@pages/foundation/texts/translate'
import {
  CONCEPT_SIDEBAR_SECTIONS,
  type ConceptSidebarSection,
  type SidebarVisibilityScope,
} from '@shared/concepts/sidebar-visibility'
import type { ComponentType } from 'react'
import { AliasesSection } from './aliases-section'
import { ImageSection } from './image-section'
import type { SectionProps } from './section-props'
import { TypeSection } from './type-section'

/**
 * The Record type makes the compiler ask for a component for each section name. The two written
 * inline are made once, at module level: created during a render, they would be new components
 * each time, and whatever is open or typed in them would be lost.
 */
const sections: Readonly<Record<ConceptSidebarSection, ComponentType<SectionProps>>> = {
  image: ImageSection,
  names: AliasesSection,
  type: TypeSection,
  attributes: ({ concept: { id, project_id, attributes }, frame }) => {
    // The section and its import picker get the same owner and project from here, so they cannot
    // drift apart. "as const" keeps the type as the literal "concept" rather than any string.
    const of = { owner: { type: 'concept', id }, projectId: project_id } as const
    return (
      <AttributesSection
        {...of}
        frame={frame}
        known={attributes}
        headerAction={<AttributeImportPicker {...of} />}
      />
    )
  },
  // The concept's own icon wins, and an empty one falls back to that of its type. The two colours
  // are passed on separately instead, which leaves the choice between them to the section.
  connections: ({ concept: { id, name, icon, color, type, project_id }, frame }) => (
    <RelationshipsSection
      projectId={project_id}
      frame={frame}
      entity={{
        type: 'concept',
        id,
        name,
        color,
        icon: icon || type?.icon,
        typeColor: type?.color,
      }}
    />
  ),
}

/** What the writer knows about a concept, in sections. Order and folding are the concept's own. */
export function ConceptSidebarSections({ concept }: { readonly concept: ConceptRecord }) {
  const { t } = useTranslation()
  const { id, project_id: projectId } = concept
  // Only null means that the concept is live.
  const isDeleted = concept.deleted_at !== null
  const { mutateAsync: update } = useUpdateConcept()
  // Each call sends just the fields that changed, along with the id. attempt deals with a failure,
  // so sections can call this without catching anything.
  const onChange: SectionProps['onChange'] = fields => attempt(() => update({ id, ...fields }))
  // In the trash a concept has neither preferences nor relationships to read.
  const scope: SidebarVisibilityScope = isDeleted ? { kind: 'project' } : { kind: 'concept', id }
  const visibility = useSidebarVisibility(projectId, scope, concept.type_id)
  // The quotes in the replacement limit it to a whole entry: "relationships" in the stored order
  // becomes "connections", and a longer name that contains the word is left alone. The last
  // argument tells what to hide. It compares with false strictly, so a section without a setting
  // is shown.
  const layout = useSectionLayout(
    // Older versions had another name for the connections.
    concept.sidebar_section_order?.replaceAll('"relationships"', '"connections"'),
    CONCEPT_SIDEBAR_SECTIONS,
    order => onChange({ sidebar_section_order: order }),
    section =>
      (isDeleted && section === 'connections') ||
      visibility.sections?.get(section as ConceptSidebarSection)?.visible === false,
  )
  // Serves as the text of the button and as the accessible name of the popover.
  const label = t('sidebar.customisation.customise')
  return (
    <>
      <div className="min-h-0 flex-1 overflow-x-hidden overflow-y-auto">
        {visibility.sections ? (
          <div inert={isDeleted}>
            <SidebarSectionSortableList
              items={layout.visible}
              onReorder={layout.reorder}
              dropZoneIdPrefix="concept-section"
              renderSection={section => {
                // The layout hands out plain strings, hence the cast. The capital letter matters:
                // JSX would take a lower-case name for an HTML element.
                const Section = sections[section as ConceptSidebarSection]
                return (
                  <Section concept={concept} frame={layout.frame(section)} onChange={onChange} />
                )
              }}
            />
          </div>
        ) : (
          <SectionsPlaceholder query={visibility} className="p-4" />
        )}
      </div>
      <footer className="flex-none px-2 py-1.5">
        <Popover>
          <PopoverTrigger
            disabled={isDeleted}
            render={<Button variant="ghost" size="xs" className="font-normal" />}
          >
            <LineIcon icon={Settings02Icon} size={14} />
            {label}
          </PopoverTrigger>
          <PopoverContent side="top" align="start" className="w-64" aria-label={label}>
            <ConceptSidebarCustomisationPanel
              projectId={projectId}
              scope={scope}
              concept={concept}
            />
          </PopoverContent>
        </Popover>
      </footer>
    </>
  )
}
