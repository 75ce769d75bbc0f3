import { useProjectLabels, useUpdateLabel } from '@pages/foundation/data/labels/project-labels'
import { toast } from '@pages/foundation/kit/toast'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { LabelScopeConflict } from '@shared/labels/label-scope-conflict'
import { useState } from 'react'
import { LabelScopeConflictDialog } from './label-scope-conflict-dialog'
import { TagDialog, type TagDraft } from './tag-dialog'

type EditTagDialogProps = {
  readonly projectId: number
  readonly labelId: number
  readonly onClose: () => void
}

type Refusal = { readonly draft: TagDraft; readonly conflict: LabelScopeConflict }

/** Edits a tag, and asks first when the change would take it off some entities. */
export function EditTagDialog({ projectId, labelId, onClose }: EditTagDialogProps) {
  const { t } = useTranslation()
  const label = useProjectLabels(projectId).data?.find(({ id }) => id === labelId)
  const { mutate, error, reset, isPending } = useUpdateLabel(projectId)
  const [refusal, setRefusal] = useState<Refusal | null>(null)

  const save = (draft: TagDraft, forceResolveConflicts = false) =>
    mutate(
      { id: labelId, ...draft, forceResolveConflicts },
      {
        onSuccess: result => {
          if (!result.ok) return setRefusal({ draft, conflict: result })
          if (forceResolveConflicts) toast.success(t('tags.scopeConflict.resolved'))
          onClose()
        },
        onError: ({ message }) =>
          forceResolveConflicts && toast.error(message || t('tags.failedUpdate')),
      },
    )

  if (!label) return null
  if (refusal) {
    return (
      <LabelScopeConflictDialog
        conflict={refusal.conflict}
        isLoading={isPending}
        onConfirm={() => save(refusal.draft, true)}
        onClose={onClose}
      />
    )
  }
  return (
    <TagDialog
      mode="edit"
      initial={label}
      isSaving={isPending}
      errorMessage={error ? error.message || t('tags.failedUpdate') : undefined}
      onDraftChange={() => error && reset()}
      onSubmit={save}
      onClose={onClose}
    />
  )
}
