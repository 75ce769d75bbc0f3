import { onDemand } from '@pages/foundation/kit/on-demand'
import { FieldToCome } from '@pages/workspace/field-to-come'
import { type ComponentProps, Suspense } from 'react'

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
  <FieldToCome>
    <Create {...props} />
  </FieldToCome>
)

export const EditTagDialog = (props: ComponentProps<typeof Edit>) => (
  <Suspense>
    <Edit {...props} />
  </Suspense>
)
