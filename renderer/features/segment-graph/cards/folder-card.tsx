import { IconDisplay } from '@pages/foundation/icons/icon-display'
import { Button } from '@pages/foundation/kit/button'
import { reportFailure } from '@pages/foundation/kit/popups/report-failure'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useCreateFolder } from '../../folders/use-create-folder'
import { useCreatePlanningSegment } from '../../segments/use-create-segment'
import { useGraph } from '../graph-context'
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
  const { projectId, expand } = useGraph()
  const segment = useCreatePlanningSegment('graph')
  const folder = useCreateFolder(projectId)
  const parentId = node.id || undefined
  const outcome = { onSuccess: () => expand(node), onError: reportFailure }
  const isAdding = segment.isPending || folder.isPending
  const button = {
    variant: 'ghost',
    size: 'xs',
    disabled: isAdding,
    focusableWhenDisabled: true,
    'data-one-click': true,
  } as const
  return (
    <div
      className="graph-card-actions"
      data-visible={isAdding || node.children.length === 0 || undefined}
    >
      <Button
        {...button}
        aria-label={t('segmentGraph.addSegmentTo', { name: node.name })}
        onClick={() => segment.mutate(parentId, outcome)}
      >
        {t(segment.isPending ? 'segmentGraph.adding' : 'segmentGraph.addSegment')}
      </Button>
      <Button
        {...button}
        aria-label={t('segmentGraph.addFolderTo', { name: node.name })}
        onClick={() => folder.mutate({ parentId, folderType: 'segment' }, outcome)}
      >
        {t(folder.isPending ? 'segmentGraph.adding' : 'segmentGraph.addFolder')}
      </Button>
    </div>
  )
}
