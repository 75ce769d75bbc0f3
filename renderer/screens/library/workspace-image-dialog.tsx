import type { ImageSelection } from '@pages/features/images/image-selector'
import { onDemand } from '@pages/foundation/kit/loading/on-demand'
import { Suspense } from 'react'

const ImageSelectorDialog = onDemand(
  () => import('@pages/features/images/image-selector-dialog'),
  module => module.ImageSelectorDialog,
)

type Props = ImageSelection & { readonly open: boolean; readonly onClose: () => void }

/** Chooses among the images of all projects. */
export function WorkspaceImageDialog({ open, onClose, ...selection }: Props) {
  if (!open) return null
  return (
    <Suspense>
      <ImageSelectorDialog useDialog ofAllProjects open onOpenChange={onClose} {...selection} />
    </Suspense>
  )
}
