/*
 * Wraps the lazily loaded figure; the wrapper stands outside the Suspense boundary, so the node
 * has its element and its id in the page while the figure is still loading.
 */
import { onDemand } from '@pages/foundation/kit/loading/on-demand'
import { type NodeViewProps, NodeViewWrapper } from '@tiptap/react'
import { Suspense } from 'react'

/** The drawings load with the first ornament: most texts have none. */
const DecorationFigure = onDemand(
  () => import('./decoration-figure'),
  module => module.DecorationFigure,
)

export const DecorationNodeView = (props: NodeViewProps) => (
  <NodeViewWrapper contentEditable={false} data-decoration-id={props.node.attrs.decorationId}>
    <Suspense fallback={null}>
      <DecorationFigure {...props} />
    </Suspense>
  </NodeViewWrapper>
)
