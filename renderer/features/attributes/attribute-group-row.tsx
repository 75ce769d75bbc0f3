import {
  type Attribute,
  useRenameAttributeGroup,
  useReplaceAttributeGroupType,
} from '@pages/foundation/data/attributes/attributes'
import { readName } from '@pages/foundation/kit/fields/use-stored-field'
import { DeleteConfirmDialog } from '@pages/foundation/kit/popups/delete-confirm-dialog'
import { attempt } from '@pages/foundation/kit/popups/report-failure'
import { GroupedSortableList } from '@pages/foundation/kit/sections/grouped-sortable-list'
import { useTranslation } from '@pages/foundation/texts/translate'
import { type AttributeType, canKeepValues } from '@shared/concepts/attribute-types'
import { type KeyboardEvent, useState } from 'react'
import type { AttributeGroup } from './attribute-groups'
import { AttributeKeyCombobox } from './attribute-key-combobox'
import type { AttributeOwnerProps } from './attribute-owner'
import { AttributeTypeMenu } from './attribute-type-menu'
import { FieldProblem, StoredTextValue } from './attribute-value'
import { StoredDateValue } from './stored-date-value'
import { useAttributeDeletion } from './use-attribute-deletion'
import { useAttributeField } from './use-attribute-field'

type GroupProps = AttributeOwnerProps & {
  readonly group: AttributeGroup
  /** Gets the id of the group once a new kind has left it without a value. */
  readonly onEmptied: (id: number) => void
}

type RowProps = GroupProps & {
  /** The writer goes on in the value. */
  readonly awaitsValue: boolean
  readonly onReorder: (ids: readonly number[]) => void
}

const focusValue = (row: HTMLElement | null) =>
  row?.querySelector<HTMLElement>(':scope > :not(.attribute-key) :is(textarea, button)')?.focus()

/** Tab selects the next value, as in a form. Shift+Tab leads back to the key and the grip of this one. */
function goToNextValue(event: KeyboardEvent<HTMLElement>) {
  const { key, shiftKey, target, currentTarget: row } = event
  if (key !== 'Tab' || shiftKey) return
  const list = row.closest('.grouped-row')!.parentElement!
  const fields = [...list.querySelectorAll<HTMLElement>('.attribute-field')]
  const at = fields.indexOf(target as HTMLElement)
  // the inputs are the names
  const next = fields.find((field, index) => index > at && !field.matches('input'))
  if (at < 0 || !next) return
  event.preventDefault()
  next.focus()
  if (next instanceof HTMLTextAreaElement) next.select()
}

/** One key with its values. The key's column drags the group, a value drags itself within it. */
export function AttributeGroupRow({ group, awaitsValue, onEmptied, onReorder, ...of }: RowProps) {
  const { t } = useTranslation()
  const { mutateAsync: rename } = useRenameAttributeGroup()
  const { field, problem } = useAttributeField({
    value: group.key,
    read: readName,
    store: newKey => rename({ owner: of.owner, key: group.key, newKey }),
  })
  const renderValue = (attribute: Attribute) =>
    group.type === 'date' ? (
      <StoredDateValue key={attribute.id} {...of} attribute={attribute} />
    ) : (
      <StoredTextValue key={attribute.id} owner={of.owner} attribute={attribute} />
    )
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: takes Tab from the fields inside
    <div
      ref={awaitsValue ? focusValue : undefined}
      className="attribute-row named-values"
      onKeyDown={goToNextValue}
    >
      <div className="attribute-key">
        <GroupTypeMenu {...of} {...{ group, onEmptied }} />
        <AttributeKeyCombobox
          {...of}
          type={group.type}
          value={field.value}
          isInvalid={field['aria-invalid']}
          onChange={text => field.onChange({ target: { value: text } })}
          onSelect={field.onBlur}
          onKeyDown={field.onKeyDown}
          onBlur={field.onBlur}
        />
      </div>
      {group.attributes.length === 1 ? (
        group.attributes.map(renderValue)
      ) : (
        <GroupedSortableList
          items={group.attributes}
          dragMode="row"
          dragExcludeSelector=".attribute-key"
          dragHandleAriaLabel={t('concept.attributes.reorderAttribute')}
          nameOf={({ value }) => value || group.key}
          dropZoneIdPrefix={`attribute-${group.id}`}
          getRowGroupId={() => group.id}
          onReorder={onReorder}
          renderItem={renderValue}
        />
      )}
      <FieldProblem problem={problem} />
    </div>
  )
}

function GroupTypeMenu({ owner, group, onEmptied }: GroupProps) {
  const { t } = useTranslation()
  const deletion = useAttributeDeletion()
  const { mutateAsync, isPending } = useReplaceAttributeGroupType()
  const [unconfirmedType, setUnconfirmedType] = useState<AttributeType | null>(null)
  const retype = (type: AttributeType, replace: boolean) =>
    attempt(async () => {
      const [first] = await mutateAsync({ owner, key: group.key, type, replace })
      if (first?.value === '') onEmptied(first.id)
    }, t('concept.attributes.replaceTypeFailed'))
  const choose = (type: AttributeType) => {
    if (type === group.type) return
    if (canKeepValues(group.attributes, type)) void retype(type, false)
    else setUnconfirmedType(type)
  }
  return (
    <>
      <AttributeTypeMenu
        type={group.type}
        onChange={choose}
        values={group.attributes}
        onDelete={id => deletion.remove(owner, id)}
      />
      {deletion.dialog}
      {unconfirmedType && (
        <DeleteConfirmDialog
          open
          onOpenChange={() => setUnconfirmedType(null)}
          title={t('concept.attributes.replaceTypeTitle')}
          description={t('concept.attributes.replaceTypeDescription')}
          confirmText={t('concept.attributes.replaceTypeConfirm')}
          loading={isPending}
          loadingText={t('concept.attributes.replaceTypeConfirm')}
          onConfirm={async () => (await retype(unconfirmedType, true)) && setUnconfirmedType(null)}
        />
      )}
    </>
  )
}
