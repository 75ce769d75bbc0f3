/*
 * Confirms the deletion of one date attribute and runs it. The first attempt sends
 * freezeDependents as false; if it fails with a message that contains
 * SOURCE_REMOVAL_NEEDS_CONFIRMATION, the flag turns true, the description changes, and the next
 * confirmation sends the request again with it. Other failures show a toast and leave the dialog
 * open, while success calls onClose.
 */
import { useDeleteAttribute } from '@pages/foundation/data/attributes/attributes'
import { DeleteConfirmDialog } from '@pages/foundation/kit/popups/delete-confirm-dialog'
import { toast } from '@pages/foundation/kit/popups/toast'
import { useTranslation } from '@pages/foundation/texts/translate'
import { SOURCE_REMOVAL_NEEDS_CONFIRMATION } from '@shared/concepts/attribute-types'
import { useState } from 'react'
import type { DateSource } from '../layout/timeline-events'

type RemoveDateDialogProps = { readonly source: DateSource; readonly onClose: () => void }

/** Asks once, and a second time when other dates count from this one. */
export function RemoveDateDialog({ source, onClose }: RemoveDateDialogProps) {
  const { t } = useTranslation()
  const { mutate, isPending } = useDeleteAttribute()
  const [freezeDependents, setFreezeDependents] = useState(false)
  const owner = { type: source.entityType, id: source.entityId }

  function onError({ message }: Error) {
    if (message.includes(SOURCE_REMOVAL_NEEDS_CONFIRMATION)) setFreezeDependents(true)
    else toast.error(t('chronology.eventPreview.removeDateError'), { description: message })
  }

  // Requests to close are ignored while the deletion runs, so a failure still finds the dialog
  // open for the second question.
  return (
    <DeleteConfirmDialog
      open
      onOpenChange={() => isPending || onClose()}
      title={t('concept.dateEditor.deleteDateTitle')}
      description={
        freezeDependents
          ? t('concept.attributes.freezeDependentsConfirm')
          : t('concept.dateEditor.deleteDateDescription', { label: source.label })
      }
      loading={isPending}
      onConfirm={() =>
        mutate({ owner, id: source.attributeId, freezeDependents }, { onSuccess: onClose, onError })
      }
    />
  )
}
