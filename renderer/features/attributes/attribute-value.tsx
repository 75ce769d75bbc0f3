import { type Attribute, useUpdateAttribute } from '@pages/foundation/data/attributes/attributes'
import { useTranslation } from '@pages/foundation/texts/translate'
import { type AttributeType, PREFILLED_VALUE } from '@shared/concepts/attribute-types'
import type { DocumentOwner } from '@shared/documents/document-owner'
import type { ComponentProps, SyntheticEvent } from 'react'
import { useAttributeField } from './use-attribute-field'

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

type FieldProps = ComponentProps<'textarea'> & { readonly type: AttributeType }

/** Wraps a long value. A number is typed as text too: a number field would report "12 kg" as empty. */
export function AttributeValueField({ type, ...props }: FieldProps) {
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
      {...props}
    />
  )
}

type Props = { readonly owner: DocumentOwner; readonly attribute: Attribute }

/** A text or number. */
export function StoredTextValue({ owner, attribute }: Props) {
  const { mutateAsync: update } = useUpdateAttribute()
  const { id, value, attribute_type: type } = attribute
  const { field, problem } = useAttributeField({
    value,
    read: text => (type === 'number' ? text.trim() : text),
    store: value => update({ owner, id, data: { value } }),
  })
  return (
    <div className="min-w-0">
      <AttributeValueField {...field} type={type} />
      <FieldProblem problem={problem} />
    </div>
  )
}
