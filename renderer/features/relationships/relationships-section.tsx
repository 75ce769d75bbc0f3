/*
 * Gathers what a concept or segment is connected to into one foldable sidebar section: a grouped
 * list of its relationships and, below it, a graph that also draws its mentions. Four queries feed
 * both views, and the list and graph wait until none of them is pending. The header button and the
 * graph share one function that opens the relationship form. The form stands beside the section
 * rather than inside it, and its open state lives here.
 */
import {
  useEditorViewPreferences,
  useUpsertEditorViewPreferences,
} from '@pages/foundation/data/preferences/editor-preferences'
import { useRelationshipTypes } from '@pages/foundation/data/relationships/relationship-types'
import {
  useEntityRelationships,
  useRelationshipOrder,
  useReorderRelationships,
} from '@pages/foundation/data/relationships/relationships'
import { InlineLoadFailure } from '@pages/foundation/kit/loading/inline-load-failure'
import { reportFailure } from '@pages/foundation/kit/popups/report-failure'
import { useTranslation } from '@pages/foundation/texts/translate'
import { type DocumentOwner, documentKey } from '@shared/documents/document-owner'
import { useState } from 'react'
import { DialogueNote } from '../dialogue/dialogue-status'
import { SectionAddButton } from '../documents/inspector/section-add-button'
import { SidebarDisclosureSection } from '../documents/inspector/sidebar-disclosure-section'
import type { SectionFrame } from '../documents/inspector/use-section-layout'
import type { EntityLook } from './entity-look'
import { RelationshipFormDialog } from './form/relationship-form-dialog'
import { ConnectionsGraph } from './graph/connections-graph'
import { useGraphMentions } from './graph/use-graph-mentions'
import { RelationshipGroupList } from './relationship-group-list'

type Props = {
  readonly projectId: number
  readonly entity: EntityLook
  readonly frame: SectionFrame
}

/** Everything a concept or segment is connected to: its relationships as a list, and a graph below. */
export function RelationshipsSection({ projectId, entity, frame }: Props) {
  const { t } = useTranslation()
  /** The other ends with which the form opens; null while it is closed. */
  const [targets, setTargets] = useState<readonly DocumentOwner[] | null>(null)
  const relationships = useEntityRelationships(entity)
  const types = useRelationshipTypes(projectId)
  const order = useRelationshipOrder(entity)
  // The hook is told whether the section is unfolded. It returns one query for the mentions and a
  // separate list of analyses, and the two are treated differently below.
  const {
    mentions,
    query: mentionsQuery,
    analyses,
    isDialogueIncomplete,
  } = useGraphMentions(projectId, entity, !frame.collapsed)
  const { mutate: reorder } = useReorderRelationships(entity)
  // Threads show unless the stored preference is false. While the preferences are loading or have
  // failed, data is undefined and `??` gives true. A stored false is kept, which `||` would turn
  // into true.
  const showsThreads =
    useEditorViewPreferences(projectId).data?.showRelationshipGraphMentions ?? true
  const { mutate: changePreferences } = useUpsertEditorViewPreferences()
  // The analyses are left out here, so a slow one does not hold back the list and graph. They
  // count towards the failure notice and the check for an empty section instead.
  const queries = [relationships, types, order, mentionsQuery]
  // Shown once all have loaded, or the list would reorder and the graph resize.
  const isSettled = queries.every(({ isPending }) => !isPending)
  // Either source is enough: no relationships and two mentions give 0 || 2, hence true, and both
  // views are drawn.
  const hasContent = Boolean(relationships.data?.length || mentions.length)
  // Unfolds the section first if it is folded, then opens the form. An empty array is truthy, so
  // the header button's connect([]) opens the form with no other end chosen, while null closes it.
  const connect = (others: readonly DocumentOwner[]) => {
    if (frame.collapsed) frame.onToggleCollapsed()
    setTargets(others)
  }
  // The section counts as empty only once all four queries have succeeded and no analysis has
  // failed, so a failed load is not passed off as having no connections. A failed query is no
  // longer pending either, hence the extra checks on the data of relationships and types. The
  // order may be undefined, and the list is still drawn without it.
  return (
    <>
      <SidebarDisclosureSection
        {...frame}
        title={t('common.shared.connections')}
        empty={
          !hasContent &&
          queries.every(({ isSuccess }) => isSuccess) &&
          !analyses.some(({ isError }) => isError)
        }
        emptyDescription={t('relationships.emptyDescription')}
        headerAction={
          <SectionAddButton
            data-tutorial="relationships"
            label={t('common.shared.addRelationship')}
            onClick={() => connect([])}
          />
        }
      >
        <InlineLoadFailure
          queries={[...queries, ...analyses]}
          text={t('relationships.loadError')}
        />
        {isSettled && hasContent && relationships.data && types.data && (
          <>
            <RelationshipGroupList
              projectId={projectId}
              entity={entity}
              relationships={relationships.data}
              types={types.data}
              order={order.data}
              mentionCounts={
                new Map(
                  mentions.map(({ entity, outgoing, incoming }) => [
                    documentKey(entity),
                    outgoing + incoming,
                  ]),
                )
              }
              onReorder={change => reorder(change, { onError: reportFailure })}
            />
            <ConnectionsGraph
              projectId={projectId}
              center={entity}
              relationships={relationships.data}
              types={types.data}
              mentions={mentions}
              showsThreads={showsThreads}
              onShowThreadsChange={isShown =>
                changePreferences({ projectId, showRelationshipGraphMentions: isShown })
              }
              onConnect={connect}
            />
            {isDialogueIncomplete && (
              <DialogueNote role="status">
                {t('relationships.graph.dialogueIncomplete')}
              </DialogueNote>
            )}
          </>
        )}
      </SidebarDisclosureSection>
      {targets && (
        <RelationshipFormDialog
          projectId={projectId}
          subject={{ source: entity, targets }}
          onClose={() => setTargets(null)}
        />
      )}
    </>
  )
}
