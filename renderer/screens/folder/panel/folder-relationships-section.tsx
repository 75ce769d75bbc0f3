/*
 * Narrows the project's relationships down to those that touch the given segments, and shows them
 * as a grouped list and as a graph. Both need the relationships and their types, so neither
 * appears before the two queries have data. New relationships start in the header menu, where
 * picking a segment opens the form with that segment as the source.
 */
import { SectionAddButton } from '@pages/features/documents/inspector/section-add-button'
import { SidebarDisclosureSection } from '@pages/features/documents/inspector/sidebar-disclosure-section'
import type { SectionFrame } from '@pages/features/documents/inspector/use-section-layout'
import { RelationshipFormDialog } from '@pages/features/relationships/form/relationship-form-dialog'
import { ConnectionsGraph } from '@pages/features/relationships/graph/connections-graph'
import { RelationshipGroupList } from '@pages/features/relationships/relationship-group-list'
import type { FolderPlanning } from '@pages/foundation/data/folders/planning-graphs'
import { useRelationshipTypes } from '@pages/foundation/data/relationships/relationship-types'
import { useProjectRelationships } from '@pages/foundation/data/relationships/relationships'
import { InlineLoadFailure } from '@pages/foundation/kit/loading/inline-load-failure'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuTrigger,
} from '@pages/foundation/kit/menus/dropdown-menu'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useMemo, useState } from 'react'

/**
 * Declared once outside the component, so the graph receives the same array on each render. An
 * inline literal would be a new prop every time.
 */
const NO_MENTIONS = [] as const

type Props = {
  readonly projectId: number
  /** The folder's own. */
  readonly segments: FolderPlanning['segments']
  /**
   * Comes from the sidebar's section layout and is spread into the disclosure section.
   */
  readonly frame: SectionFrame
}

/** The relationships that have one of a folder's own segments at an end. */
export function FolderRelationshipsSection({ projectId, segments, frame }: Props) {
  const { t } = useTranslation()
  // The segment picked in the menu, or null while the form is closed. Closing the form sets it
  // back to null, so the same segment can be picked again.
  const [sourceId, setSourceId] = useState<number | null>(null)
  const all = useProjectRelationships(projectId)
  const types = useRelationshipTypes(projectId)
  // Undefined while loading, which is not the same as empty: only a loaded list of length 0 brings
  // up the empty description. The type is checked along with the id, because ids of different
  // entity types may coincide. With segments 4 and 9, a relationship from segment 4 to anything
  // passes, but one whose only 4 belongs to another type doesn't.
  const relationships = useMemo(() => {
    const ids = new Set(segments.map(({ id }) => id))
    return all.data?.filter(({ source, target }) =>
      [source, target].some(({ type, id }) => type === 'segment' && ids.has(id)),
    )
  }, [all.data, segments])
  return (
    <>
      <SidebarDisclosureSection
        {...frame}
        title={t('common.shared.relationships')}
        empty={relationships?.length === 0}
        emptyDescription={t('relationships.folderEmptyDescription')}
        headerAction={
          <DropdownMenu>
            <DropdownMenuTrigger
              disabled={segments.length === 0}
              render={<SectionAddButton label={t('common.shared.addRelationship')} />}
            />
            <DropdownMenuContent align="end" className="max-h-96 max-w-80">
              {segments.map(({ id, name }) => (
                <DropdownMenuItem key={id} onClick={() => setSourceId(id)}>
                  <span className="truncate">{t('planning.addRelationshipTo', { name })}</span>
                </DropdownMenuItem>
              ))}
            </DropdownMenuContent>
          </DropdownMenu>
        }
      >
        <InlineLoadFailure queries={[all, types]} text={t('relationships.loadError')} />
        {relationships && types.data && (
          <>
            <RelationshipGroupList
              projectId={projectId}
              entity={null}
              relationships={relationships}
              types={types.data}
            />
            <ConnectionsGraph
              center={null}
              relationships={relationships}
              types={types.data}
              mentions={NO_MENTIONS}
            />
          </>
        )}
      </SidebarDisclosureSection>
      {sourceId !== null && (
        <RelationshipFormDialog
          projectId={projectId}
          subject={{ source: { type: 'segment', id: sourceId } }}
          onClose={() => setSourceId(null)}
        />
      )}
    </>
  )
}
