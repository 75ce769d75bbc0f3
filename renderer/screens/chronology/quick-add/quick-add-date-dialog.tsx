import { AttributeDateField } from '@pages/features/attributes/attribute-date-field'
import { attributeProblem } from '@pages/features/attributes/attribute-problem'
import type { ConceptOption } from '@pages/foundation/concepts/concept-options'
import { useAddAttribute } from '@pages/foundation/data/attributes/attributes'
import { Button } from '@pages/foundation/kit/button'
import { Input } from '@pages/foundation/kit/fields/input'
import { IconMultiCombobox } from '@pages/foundation/kit/fields/selection-combobox'
import {
  Dialog,
  DialogContent,
  DialogDescription,
  DialogFooter,
  DialogHeader,
  DialogTitle,
} from '@pages/foundation/kit/popups/dialog'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { PickedDate } from '@shared/concepts/date-values'
import { type FormEvent, useRef, useState } from 'react'
import { useNewDate } from './use-new-date'

type QuickAddDateDialogProps = {
  readonly projectId: number
  readonly concepts: readonly ConceptOption[]
  readonly initialDate: PickedDate | null
  readonly onClose: () => void
}

/** Gives each chosen concept a new date attribute. */
export function QuickAddDateDialog({
  projectId,
  concepts,
  initialDate,
  onClose,
}: QuickAddDateDialogProps) {
  const { t } = useTranslation()
  const addAttribute = useAddAttribute()
  const date = useNewDate(initialDate)
  const labelField = useRef<HTMLInputElement>(null)
  const [conceptIds, setConceptIds] = useState<readonly string[]>([])
  const [label, setLabel] = useState('')
  const [error, setError] = useState('')
  const [isAdding, setAdding] = useState(false)
  const key = label.trim()
  const canAdd = key !== '' && conceptIds.length > 0 && date.isComplete

  async function add(event: FormEvent) {
    event.preventDefault()
    if (!canAdd) return
    setError('')
    setAdding(true)
    try {
      for (const id of conceptIds) {
        const data = { ...date.fieldProps.value, attribute_type: 'date' } as const
        await addAttribute.mutateAsync({
          owner: { type: 'concept', id: Number(id) },
          key,
          value: '',
          data,
        })
        // Trying again after a failure must not give this concept the date twice.
        setConceptIds(ids => ids.filter(other => other !== id))
      }
      onClose()
    } catch (failure) {
      setError(attributeProblem(failure))
      setAdding(false)
    }
  }

  return (
    <Dialog
      open
      disablePointerDismissal={conceptIds.length > 0 || undefined}
      isSaving={isAdding}
      onOpenChange={onClose}
    >
      <DialogContent initialFocus={labelField} render={<form onSubmit={add} />}>
        <DialogHeader>
          <DialogTitle>{t('chronology.quickAdd.addTimelineDate')}</DialogTitle>
          <DialogDescription>{t('chronology.quickAdd.addDescription')}</DialogDescription>
        </DialogHeader>
        <div className="grid grid-cols-1 gap-3">
          <div data-testid="timeline-quick-add-links">
            <IconMultiCombobox
              closeOnSelect
              options={concepts}
              values={conceptIds}
              placeholder={t('chronology.quickAdd.selectConceptPlaceholder')}
              onChange={values => setConceptIds(values.map(String))}
            />
          </div>
          <Input
            ref={labelField}
            aria-label={t('concept.attributes.keyAriaLabel')}
            placeholder={t('chronology.quickAdd.labelInputPlaceholder')}
            value={label}
            onValueChange={setLabel}
          />
          <AttributeDateField
            projectId={projectId}
            buttonTestId="chronology-new-date-picker"
            inputClassName="w-full"
            {...date.fieldProps}
          />
          {error && (
            <p role="alert" className="text-destructive">
              {error}
            </p>
          )}
        </div>
        <DialogFooter>
          <Button variant="outline" onClick={onClose}>
            {t('common.cancel')}
          </Button>
          <Button type="submit" disabled={!canAdd}>
            {t('common.addDate')}
          </Button>
        </DialogFooter>
      </DialogContent>
    </Dialog>
  )
}
