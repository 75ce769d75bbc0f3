/*
 * Ties a bubble menu to the selected decoration, by its position and rectangle. The controls are
 * loaded on demand through a dynamic import, and nothing is shown in their place until they have
 * arrived.
 */
import { onDemand } from '@pages/foundation/kit/loading/on-demand'
import type { Editor } from '@tiptap/core'
import { Suspense } from 'react'
import { BubbleMenuHost } from '../bubble-menu-host'
import { decorationPlace, rectOfBlock } from './block-place'

const DecorationControls = onDemand(
  () => import('./decoration-controls'),
  module => module.DecorationControls,
)

/** The drawing, size, colour and place of a selected ornament. */
export const DecorationBubbleMenu = ({ editor }: { readonly editor: Editor }) => (
  <BubbleMenuHost editor={editor} getPlace={decorationPlace} getRect={rectOfBlock}>
    <Suspense fallback={null}>
      <DecorationControls editor={editor} />
    </Suspense>
  </BubbleMenuHost>
)
