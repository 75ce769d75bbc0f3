import type { DocumentBranch } from '@pages/foundation/data/documents/document-branches'
import { Button } from '@pages/foundation/kit/button'
import { Field, FieldLabel } from '@pages/foundation/kit/fields/field'
import { Input } from '@pages/foundation/kit/fields/input'
import {
  Dialog,
  DialogContent,
  DialogDescription,
  DialogFooter,
  DialogHeader,
  DialogTitle,
} from '@pages/foundation/kit/popups/dialog'
import { useTranslation } from '@pages/foundation/texts/translate'
import { normalizeDocumentBranchName } from '@shared/documents/document-branch-name'
import { type FormEvent, useId, useState } from 'react'
import { BRANCH_NAME_LENGTH, branchNameProblem } from './branch-name-problem'

type NewDocumentBranchDialogProps = {
  readonly isFromPrimary: boolean
  readonly branches: readonly DocumentBranch[]
  /** Resolves to whether the branch was made; if not, the dialog stays open with what was typed. */
  readonly onSubmit: (name: string) => Promise<boolean>
  readonly onClose: () => void
}

export function NewDocumentBranchDialog({
  isFromPrimary,
  branches,
  onSubmit,
  onClose,
}: NewDocumentBranchDialogProps) {
  const { t } = useTranslation()
  const [typed, setTyped] = useState('')
  const [isRefused, setIsRefused] = useState(false)
  const [isCreating, setIsCreating] = useState(false)
  const problemId = useId()
  const problem = branchNameProblem(t, typed, branches)
  const shownProblem = isRefused ? problem : null

  const submit = async (event: FormEvent) => {
    event.preventDefault()
    const name = normalizeDocumentBranchName(typed)
    if (!name || problem) return setIsRefused(true)
    setIsCreating(true)
    const isCreated = await onSubmit(name)
    setIsCreating(false)
    if (isCreated) onClose()
  }
  return (
    <Dialog
      open
      isSaving={isCreating}
      disablePointerDismissal={false}
      onOpenChange={isOpen => !isOpen && onClose()}
    >
      <DialogContent render={<form onSubmit={submit} />}>
        <DialogHeader>
          <DialogTitle>{t('documentBranches.newTitle')}</DialogTitle>
          <DialogDescription>
            {t(
              isFromPrimary
                ? 'documentBranches.newFromPrimaryDescription'
                : 'documentBranches.newDescription',
            )}
          </DialogDescription>
        </DialogHeader>
        <Field invalid={shownProblem !== null}>
          <FieldLabel>{t('documentBranches.nameLabel')}</FieldLabel>
          <Input
            autoFocus
            value={typed}
            maxLength={BRANCH_NAME_LENGTH}
            aria-describedby={shownProblem ? problemId : undefined}
            onValueChange={setTyped}
          />
          {shownProblem && (
            <p id={problemId} role="alert" className="text-xs text-destructive">
              {shownProblem}
            </p>
          )}
        </Field>
        <DialogFooter>
          <Button variant="outline" onClick={onClose}>
            {t('common.cancel')}
          </Button>
          <Button type="submit">{t('documentBranches.create')}</Button>
        </DialogFooter>
      </DialogContent>
    </Dialog>
  )
}
