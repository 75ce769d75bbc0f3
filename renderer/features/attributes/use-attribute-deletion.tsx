import { useDeleteAttribute } from '@pages/foundation/data/attributes/attributes'
import { DeleteConfirmDialog } from '@pages/foundation/kit/popups/delete-confirm-dialog'
import { reportFailure } from '@pages/foundation/kit/popups/report-failure'
import { useTranslation } from '@pages/foundation/texts/translate'
import { SOURCE_REMOVAL_NEEDS_CONFIRMATION } from '@shared/concepts/attribute-types'
import type { DocumentOwner } from '@shared/documents/document-owner'
import { messageOf } from '@shared/utils/message-of'
import { useState } from 'react'

type Target = { readonly owner: DocumentOwner; readonly id: number }

/** Deletes an attribute, and asks first when other dates count from it. Render `dialog` somewhere. */
export function useAttributeDeletion() {
  const { t } = useTranslation()
  const { mutateAsync, isPending } = useDeleteAttribute()
  const [unconfirmed, setUnconfirmed] = useState<Target | null>(null)
  const send = (target: Target, freezeDependents: boolean) =>
    mutateAsync({ ...target, freezeDependents }).then(
      () => setUnconfirmed(null),
      error => {
        if (messageOf(error).includes(SOURCE_REMOVAL_NEEDS_CONFIRMATION)) setUnconfirmed(target)
        else reportFailure(error)
      },
    )
  return {
    remove: (owner: DocumentOwner, id: number) => send({ owner, id }, false),
    dialog: unconfirmed && (
      <DeleteConfirmDialog
        open
        onOpenChange={() => setUnconfirmed(null)}
        title={t('concept.dateEditor.deleteDateTitle')}
        description={t('concept.attributes.freezeDependentsConfirm')}
        loading={isPending}
        onConfirm={() => send(unconfirmed, true)}
      />
    ),
  }
}
