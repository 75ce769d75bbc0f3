import { useProjectLabels, useUpdateLabel } from '@pages/foundation/data/labels/project-labels'
import { toast } from '@pages/foundation/kit/popups/toast'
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

/** Edits a tag, and asks first when the change would take it off some entities. */
export function EditTagDialog({ projectId, labelId, onClose }: EditTagDialogProps) {
  const { t } = useTranslation()
  const label = useProjectLabels(projectId).data?.find(({ id }) => id === labelId)
  const { mutate, error, reset, isPending } = useUpdateLabel(projectId)
  const [typed, setTyped] = useState<TagDraft | null>(null)
  const [conflict, setConflict] = useState<LabelScopeConflict | null>(null)

  const save = (draft: TagDraft, forceResolveConflicts = false) => {
    setTyped(draft)
    mutate(
      { id: labelId, ...draft, forceResolveConflicts },
      {
        onSuccess: result => {
          if (!result.ok) return setConflict(result)
          if (forceResolveConflicts) toast.success(t('tags.scopeConflict.resolved'))
          onClose()
        },
        onError: ({ message }) =>
          forceResolveConflicts && toast.error(message || t('tags.failedUpdate')),
      },
    )
  }

  if (!label) return null
  if (typed && conflict) {
    return (
      <LabelScopeConflictDialog
        conflict={conflict}
        isLoading={isPending}
        onConfirm={() => save(typed, true)}
        onClose={() => setConflict(null)}
      />
    )
  }
  return (
    <TagDialog
      mode="edit"
      initial={typed ?? label}
      isSaving={isPending}
      errorMessage={error ? error.message || t('tags.failedUpdate') : undefined}
      onDraftChange={() => error && reset()}
      onSubmit={save}
      onClose={onClose}
    />
  )
}
