/*
 * Asks for the name and type of a new concept and creates it. The dialog is open for as long as it
 * is mounted, so the parent closes it by no longer rendering it when `onClose` is called.
 */
import { useCreateConcept } from '@pages/foundation/data/concepts/concepts'
import { Button } from '@pages/foundation/kit/button'
import { Input } from '@pages/foundation/kit/fields/input'
import {
  Dialog,
  DialogContent,
  DialogFooter,
  DialogHeader,
  DialogTitle,
} from '@pages/foundation/kit/popups/dialog'
import { reportFailure } from '@pages/foundation/kit/popups/report-failure'
import { useTranslation } from '@pages/foundation/texts/translate'
import { type FormEvent, useState } from 'react'
import { ConceptTypeSelector } from '../../concepts/types/concept-type-selector'

type Props = {
  readonly projectId: number
  readonly initialName: string
  readonly onCreated: (conceptId: number) => void
  readonly onClose: () => void
}

export function NewConceptDialog({ projectId, initialName, onCreated, onClose }: Props) {
  const { t } = useTranslation()
  // Read on the first render only; a later change of `initialName` doesn't reach an open dialog.
  const [name, setName] = useState(initialName)
  // Null is a valid choice here: a concept can be submitted without a type.
  const [typeId, setTypeId] = useState<number | null>(null)
  const { mutateAsync: create, isPending } = useCreateConcept(projectId)
  const submit = (event: FormEvent) => {
    // Without this the browser would submit the form itself and reload the page.
    event.preventDefault()
    // On success the parent learns the id before the dialog goes away. A failed creation is
    // reported and closes nothing, so the typed name and chosen type are still there for another
    // try.
    create({ name, typeId }).then(({ id }) => {
      onCreated(id)
      onClose()
    }, reportFailure)
  }
  return (
    <Dialog open isSaving={isPending} onOpenChange={isOpen => !isOpen && onClose()}>
      <DialogContent render={<form onSubmit={submit} />}>
        <DialogHeader>
          <DialogTitle>{t('common.createConcept')}</DialogTitle>
        </DialogHeader>
        <Input
          autoFocus
          data-typed
          className="mb-2"
          aria-label={t('common.name')}
          placeholder={t('common.name')}
          value={name}
          onValueChange={setName}
        />
        <ConceptTypeSelector
          projectId={projectId}
          surface="popover"
          value={typeId}
          onChange={setTypeId}
        />
        <DialogFooter>
          <Button variant="outline" onClick={onClose}>
            {t('common.cancel')}
          </Button>
          <Button type="submit">{t('common.createConcept')}</Button>
        </DialogFooter>
      </DialogContent>
    </Dialog>
  )
}
