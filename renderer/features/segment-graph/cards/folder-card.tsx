/*
 * Draws a folder in the segment graph, or the project itself at the root, with buttons that add a
 * segment or folder beneath it. Adding runs in a fixed sequence: create the item, unfold this
 * card, then open the dialog that names the new item. The graph context supplies the unfolding and
 * the dialog.
 */
import { IconDisplay } from '@pages/foundation/icons/icon-display'
import { Button } from '@pages/foundation/kit/button'
import { attempt } from '@pages/foundation/kit/popups/report-failure'
import { useTranslation } from '@pages/foundation/texts/translate'
import { typeMeanwhile } from '@pages/workspace/typing/typed-ahead'
import { useCreateFolder } from '../../folders/use-create-folder'
import { useCreatePlanningSegment } from '../../segments/use-create-segment'
import { type NamedNode, useGraph } from '../graph-context'
import type { FolderNode } from '../layout/outline-tree'
import { SegmentGraphCardFrame, type TreeCardProps } from './tree-card-frame'

export function SegmentGraphFolderCard(props: TreeCardProps<FolderNode>) {
  const { t } = useTranslation()
  const { node } = props
  const words = t('common.count.words', { count: node.word_count })
  return (
    <>
      <SegmentGraphCardFrame
        {...props}
        icon={<IconDisplay icon={node.icon} type="folder" className="grid" />}
        // the root of the outline is the project
        metadata={node.id === 0 ? words : `${t('common.shared.folder')} · ${words}`}
      />
      <AddButtons node={node} />
    </>
  )
}

function AddButtons({ node }: { readonly node: FolderNode }) {
  const { t } = useTranslation()
  const { projectId, expand, openDialog } = useGraph()
  const segment = useCreatePlanningSegment('graph')
  const folder = useCreateFolder(projectId)
  // The root has id 0, which `||` turns into undefined, so an item added there is created without
  // a parent. Folder 7 passes 7.
  const parentId = node.id || undefined
  /** Asks for the name at once: the new card may well be out of view. */
  const add = (type: NamedNode['type'], make: () => Promise<Omit<NamedNode, 'type'>>) =>
    attempt(async () => {
      // The item must exist before the next two steps, since the dialog updates it by its id. If
      // creation fails, the error leaves this function here, so nothing unfolds and no dialog
      // opens.
      const made = await typeMeanwhile(make)
      expand(node)
      // The created item comes without a type, so the one given by the button is added for the
      // dialog to tell folder from segment.
      openDialog({ kind: 'update', node: { ...made, type } })
    })
  // One pending creation disables both buttons, so this card does not start a second one
  // meanwhile.
  const isAdding = segment.isPending || folder.isPending
  const button = {
    variant: 'ghost',
    size: 'xs',
    disabled: isAdding,
    focusableWhenDisabled: true,
    'data-one-click': true,
    // whoever types on after naming one would press it with each space
    'data-keeps-focus': '',
  } as const
  // The buttons are marked visible during an addition and on a card without children. Otherwise
  // the value is undefined, not false, so that React leaves the attribute out.
  return (
    <div
      className="graph-card-actions"
      data-visible={isAdding || node.children.length === 0 || undefined}
    >
      <Button
        {...button}
        aria-label={t('segmentGraph.addSegmentTo', { name: node.name })}
        onClick={() => add('segment', () => segment.mutateAsync(parentId))}
      >
        {t(segment.isPending ? 'segmentGraph.adding' : 'segmentGraph.addSegment')}
      </Button>
      <Button
        {...button}
        aria-label={t('segmentGraph.addFolderTo', { name: node.name })}
        onClick={() => add('folder', () => folder.mutateAsync({ parentId, folderType: 'segment' }))}
      >
        {t(folder.isPending ? 'segmentGraph.adding' : 'segmentGraph.addFolder')}
      </Button>
    </div>
  )
}
