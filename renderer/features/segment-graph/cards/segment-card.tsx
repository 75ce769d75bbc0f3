/*
 * Draws a segment in the graph with its word count, task progress and tags, plus buttons that add
 * a note, a relationship or a reference image. The shared frame supplies the card and its common
 * menu, and this code fills in the parts peculiar to segments. A note is created straight away and
 * then focused, whereas relationships and images are first chosen in a dialog opened through the
 * graph context.
 */
import ArrowRight02Icon from '@hugeicons/core-free-icons/ArrowRight02Icon'
import Link04Icon from '@hugeicons/core-free-icons/Link04Icon'
import { useCreateNote } from '@pages/foundation/data/notes/notes'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { ContextMenuItem, ContextMenuSeparator } from '@pages/foundation/kit/menus/context-menu'
import { attempt } from '@pages/foundation/kit/popups/report-failure'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useGoTo } from '@pages/workspace/navigation'
import { typeMeanwhile } from '@pages/workspace/typing/typed-ahead'
import { entityPath } from '@shared/content/entity-path'
import { emptyDocument } from '@shared/content/rich-content'
import { GraphButton } from '../../graphs/graph-button'
import { scopeIcons } from '../../tags/scope-icons'
import { TagManager } from '../../tags/tag-manager'
import { useGraph } from '../graph-context'
import type { SegmentNode } from '../layout/outline-tree'
import { SegmentGraphCardFrame, type TreeCardProps } from './tree-card-frame'

export function SegmentGraphSegmentCard(props: TreeCardProps<SegmentNode>) {
  const { t } = useTranslation()
  const goTo = useGoTo()
  const { id, project_id, labels, word_count, taskCompleted, taskTotal } = props.node
  // A segment without tasks gets a text of its own rather than a progress of 0 out of 0.
  const tasks =
    taskTotal === 0
      ? t('segmentGraph.noTasks')
      : t('segmentGraph.tasks', { completed: taskCompleted, total: taskTotal })
  // The frame puts these menu items ahead of its own, so the separator at their end divides the
  // two groups. The buttons are a sibling of the frame, which keeps their clicks from bubbling
  // into the card's folding handler.
  return (
    <>
      <SegmentGraphCardFrame
        {...props}
        icon={<LineIcon icon={scopeIcons.segment} />}
        metadata={`${t('common.count.words', { count: word_count })} · ${tasks}`}
        footer={
          <div data-card-interactive="true" className="graph-card-tags">
            <TagManager
              projectId={project_id}
              entityType="segment"
              entityId={id}
              labels={labels}
              size="xs"
              noLabel
            />
          </div>
        }
        menuItems={
          <>
            <ContextMenuItem onClick={() => goTo(entityPath('segment', id))}>
              <LineIcon icon={ArrowRight02Icon} />
              {t('common.shared.openSegment')}
            </ContextMenuItem>
            <ContextMenuSeparator />
          </>
        }
      />
      <SegmentGraphSegmentActions node={props.node} />
    </>
  )
}

function SegmentGraphSegmentActions({ node }: { readonly node: SegmentNode }) {
  const { t } = useTranslation()
  const { id, name } = node
  const { projectId, expand, focusNote, openDialog } = useGraph()
  const { mutateAsync: createNote } = useCreateNote(projectId)
  // Creates an empty note on the segment and moves the focus to it. The steps depend on their
  // order: the id to focus exists only after creation, and the segment is unfolded first because
  // the note's card lies below it. If creation fails, neither of the later steps runs.
  const addNote = async () => {
    // Without `as const` the type would widen from 'segment' to string.
    const entity = { type: 'segment', id } as const
    const note = await typeMeanwhile(() => createNote({ content: emptyDocument, entity }))
    expand(node)
    focusNote(note.id)
  }
  return (
    <div className="graph-card-actions">
      <GraphButton
        icon={scopeIcons.note}
        tooltip={t('planning.addNoteTo', { name })}
        data-one-click
        onClick={() => attempt(addNote)}
      />
      <GraphButton
        icon={Link04Icon}
        tooltip={t('common.shared.addRelationship')}
        aria-label={t('planning.addRelationshipTo', { name })}
        onClick={() => openDialog({ kind: 'addRelationship', node })}
      />
      <GraphButton
        icon={scopeIcons.image}
        tooltip={t('planning.addReferenceImage')}
        aria-label={t('planning.addReferenceImageTo', { name })}
        onClick={() => openDialog({ kind: 'addImages', node })}
      />
    </div>
  )
}
