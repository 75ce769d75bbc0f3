import { type Attribute, useUpdateAttribute } from '@pages/foundation/data/attributes/attributes'
import { useSaveOnLeave } from '@pages/foundation/saves/use-save-on-close'
import { useTranslation } from '@pages/foundation/texts/translate'
import { type AttributeType, PREFILLED_VALUE } from '@shared/concepts/attribute-types'
import type { DocumentOwner } from '@shared/documents/document-owner'
import type { ComponentProps, SyntheticEvent } from 'react'
import { useFieldEdit } from './use-field-edit'

export const FieldProblem = ({ problem }: { readonly problem?: string }) =>
  problem && (
    <p role="alert" className="px-1.5 pb-1 text-xs text-destructive">
      {problem}
    </p>
  )

/** What is typed takes the place of a prefilled value. */
const selectPrefilled = ({ currentTarget: field }: SyntheticEvent<HTMLTextAreaElement>) => {
  if (field.value === PREFILLED_VALUE) field.select()
}

type FieldProps = ComponentProps<'textarea'> & {
  readonly type: AttributeType
  readonly onEnter: () => void
}

/** Wraps a long value. A number is typed as text too: a number field would report "12 kg" as empty. */
export function AttributeValueField({ type, onEnter, ...props }: FieldProps) {
  const { t } = useTranslation()
  return (
    <textarea
      rows={1}
      className="attribute-field"
      inputMode={type === 'number' ? 'decimal' : undefined}
      aria-label={t('common.shared.attributeValue')}
      placeholder={t('common.shared.attributeValue')}
      onFocus={selectPrefilled}
      onClick={selectPrefilled}
      onKeyDown={event => {
        if (event.key !== 'Enter' || event.nativeEvent.isComposing) return
        event.preventDefault()
        onEnter()
      }}
      {...props}
    />
  )
}

type Props = { readonly owner: DocumentOwner; readonly attribute: Attribute }

/** A text or number, saved when the writer leaves it. */
export function StoredTextValue({ owner, attribute }: Props) {
  const { mutateAsync: update } = useUpdateAttribute()
  const store = (text: string) => {
    const value = attribute.attribute_type === 'number' ? text.trim() : text
    return update({ owner, id: attribute.id, data: { value } })
  }
  const { edit, problem, change, save, saveOnLeave } = useFieldEdit(store)
  const commit = () => {
    if (edit === attribute.value) change(undefined)
    else if (edit !== undefined) void save(edit)
  }
  useSaveOnLeave(() => edit === undefined || edit === attribute.value || saveOnLeave(edit))
  return (
    <div className="min-w-0">
      <AttributeValueField
        type={attribute.attribute_type}
        value={edit ?? attribute.value}
        aria-invalid={problem !== undefined}
        onChange={event => change(event.target.value)}
        onEnter={commit}
        onBlur={commit}
      />
      <FieldProblem problem={problem} />
    </div>
  )
}
