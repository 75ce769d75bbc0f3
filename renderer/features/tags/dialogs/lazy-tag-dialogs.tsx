import { onDemand } from '@pages/foundation/kit/loading/on-demand'
import { DialogSuspense } from '@pages/workspace/typing/dialog-suspense'
import type { ComponentProps } from 'react'

// The sidebar offers these dialogs, and their colour picker and combobox are too large for the first page.

const Create = onDemand(
  () => import('./create-tag-dialog'),
  module => module.CreateTagDialog,
)

const Edit = onDemand(
  () => import('./edit-tag-dialog'),
  module => module.EditTagDialog,
)

export const CreateTagDialog = (props: ComponentProps<typeof Create>) => (
  <DialogSuspense>
    <Create {...props} />
  </DialogSuspense>
)

export const EditTagDialog = (props: ComponentProps<typeof Edit>) => (
  <DialogSuspense>
    <Edit {...props} />
  </DialogSuspense>
)
