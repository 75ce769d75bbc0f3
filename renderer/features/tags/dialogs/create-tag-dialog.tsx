import {
  getCreateLabelErrorKey,
  useCreateLabel,
} from '@pages/foundation/data/labels/project-labels'
import { useTranslation } from '@pages/foundation/texts/translate'
import { DEFAULT_LABEL_COLOR, type LabelRecord } from '@shared/labels/label-record'
import type { LabelScope } from '@shared/labels/label-scopes'
import { TagDialog } from './tag-dialog'

type CreateTagDialogProps = {
  readonly projectId: number
  readonly initialName?: string
  readonly initialScope?: LabelScope
  readonly onCreated?: (label: LabelRecord) => void
  readonly onClose: () => void
}

export function CreateTagDialog({
  projectId,
  initialName = '',
  initialScope = 'unscoped',
  onCreated,
  onClose,
}: CreateTagDialogProps) {
  const { t } = useTranslation()
  const { mutate, error, reset, isPending } = useCreateLabel()
  const onSuccess = (label: LabelRecord) => {
    onCreated?.(label)
    onClose()
  }
  return (
    <TagDialog
      mode="create"
      initial={{ name: initialName, color: DEFAULT_LABEL_COLOR, scopes: [initialScope] }}
      isSaving={isPending}
      errorMessage={error ? t(getCreateLabelErrorKey(error)) : undefined}
      onDraftChange={() => error && reset()}
      onSubmit={draft => mutate({ projectId, ...draft }, { onSuccess })}
      onClose={onClose}
    />
  )
}
