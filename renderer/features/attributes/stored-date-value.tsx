import {
  type Attribute,
  type AttributeData,
  useUpdateAttribute,
} from '@pages/foundation/data/attributes/attributes'
import { DeleteConfirmDialog } from '@pages/foundation/kit/popups/delete-confirm-dialog'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useState } from 'react'
import type { DateType } from '../dates/date-type-toggle'
import { AttributeDateField } from './attribute-date-field'
import type { AttributeOwnerProps } from './attribute-owner'
import { attributeProblem } from './attribute-problem'
import { FieldProblem } from './attribute-value'
import { SharedDateControl } from './shared-date-control'

/** A date, saved with each choice. */
export function StoredDateValue({
  owner,
  projectId,
  attribute,
}: AttributeOwnerProps & { readonly attribute: Attribute }) {
  const { t } = useTranslation()
  const { id } = attribute
  const { mutate: update, error, reset } = useUpdateAttribute()
  const [edit, setEdit] = useState<AttributeData>()
  const change = (data: AttributeData | undefined) => {
    reset()
    setEdit(data)
  }
  const save = (data: AttributeData) => {
    setEdit(data)
    update({ owner, id, data }, { onSuccess: () => setEdit(undefined) })
  }
  const [chosenType, setChosenType] = useState<DateType>('absolute')
  const [isAskingToFreeze, setIsAskingToFreeze] = useState(false)
  const isRelative = attribute.relative_source_attribute_id !== null
  const changeType = (type: DateType) => {
    if (type === 'absolute' && isRelative) return setIsAskingToFreeze(true)
    setChosenType(type)
    change(undefined)
  }
  const freeze = () => {
    setIsAskingToFreeze(false)
    setChosenType('absolute')
    save({ relative_source_attribute_id: null })
  }
  return (
    <div className="min-w-0">
      <div className="flex items-center">
        <AttributeDateField
          projectId={projectId}
          attributeId={id}
          value={{ ...attribute, ...edit }}
          dateType={isRelative ? 'relative' : chosenType}
          onDateTypeChange={changeType}
          // An expression waits here until it has a date to count from.
          onChange={fields =>
            fields.relative_source_attribute_id === null ? change(fields) : save(fields)
          }
        />
        {!isRelative && <SharedDateControl projectId={projectId} attribute={attribute} />}
      </div>
      <FieldProblem problem={error ? attributeProblem(error) : undefined} />
      {isAskingToFreeze && (
        <DeleteConfirmDialog
          open
          onOpenChange={setIsAskingToFreeze}
          title={t('concept.attributes.freezeTitle')}
          description={t('concept.attributes.freezeDescription')}
          confirmText={t('concept.attributes.freezeConfirm')}
          onConfirm={freeze}
        />
      )}
    </div>
  )
}
