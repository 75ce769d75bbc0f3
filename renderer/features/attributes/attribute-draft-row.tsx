import { type AttributeData, useAddAttribute } from '@pages/foundation/data/attributes/attributes'
import { Button } from '@pages/foundation/kit/button'
import { Glyph } from '@pages/foundation/kit/glyph'
import { useClosingField } from '@pages/foundation/saves/use-closing-field'
import { useTranslation } from '@pages/foundation/texts/translate'
import { typeMeanwhile } from '@pages/workspace/typing/typed-ahead'
import { useUnsavedWords } from '@pages/workspace/typing/use-unsaved-words'
import type { AttributeType } from '@shared/concepts/attribute-types'
import { entityPath } from '@shared/content/entity-path'
import { type FocusEvent, type KeyboardEvent, useRef, useState } from 'react'
import type { DateType } from '../dates/date-type-toggle'
import { AttributeDateField } from './attribute-date-field'
import type { AttributeGroup } from './attribute-groups'
import { AttributeKeyCombobox } from './attribute-key-combobox'
import type { AttributeOwnerProps } from './attribute-owner'
import { attributeProblem } from './attribute-problem'
import { AttributeTypeMenu } from './attribute-type-menu'
import { AttributeValueField, FieldProblem } from './attribute-value'

type Props = AttributeOwnerProps & {
  readonly groups: readonly AttributeGroup[]
  readonly onClose: () => void
}

type Draft = {
  readonly key: string
  readonly isKeySuggested: boolean
  readonly value: string
  readonly type: AttributeType
  readonly dateType: DateType
  readonly date: AttributeData
}

const EMPTY: Draft = {
  key: '',
  isKeySuggested: false,
  value: '',
  type: 'text',
  dateType: 'absolute',
  date: {},
}

const atEnter = (act: () => unknown) => (event: KeyboardEvent) => {
  if (event.key !== 'Enter' || event.nativeEvent.isComposing) return
  event.preventDefault()
  act()
}

/** The row of a new attribute. It closes once that is stored, and not before. */
export function AttributeDraftRow({ groups, onClose, ...of }: Props) {
  const { t } = useTranslation()
  const row = useRef<HTMLDivElement>(null)
  const [draft, setDraft] = useState(EMPTY)
  const { mutateAsync: add } = useAddAttribute()
  const change = (fields: Partial<Draft>) => setDraft(current => ({ ...current, ...fields }))
  const [key, value] = [draft.key.trim(), draft.value.trim()]
  const groupType = groups.find(group => group.key === key)?.type
  const type = groupType ?? draft.type
  const hasDate = draft.dateType === 'absolute' || Boolean(draft.date.relative_source_attribute_id)
  const isComplete = key !== '' && (type === 'date' ? hasDate : value !== '')
  // a suggested name is none of the writer's words
  const typed = draft.isKeySuggested ? value : `${key} ${value}`
  const drop = useUnsavedWords(isComplete ? '' : typed)
  const { save, close, problem } = useClosingField({
    store: () => {
      const fields = type === 'date' ? { value: '', data: draft.date } : { value, data: {} }
      const data = { ...fields.data, attribute_type: type }
      return isComplete ? add({ owner: of.owner, key, value: fields.value, data }) : undefined
    },
    onClose: () => {
      drop()
      onClose()
    },
    words: value,
    explain: attributeProblem,
  })
  const path = entityPath(of.owner.type, of.owner.id)
  const saveAndWriteOn = () => isComplete && void typeMeanwhile(save, { into: { path } })
  const field = (selector: string) => row.current?.querySelector<HTMLElement>(selector) ?? null
  const valueField = () => field('[data-draft-value] :is(textarea, button)')
  const focusValue = () => valueField()?.focus()
  const changeType = (type: AttributeType) => {
    change({ type, dateType: 'absolute', date: {} })
    // later: the menu focuses the chosen entry first
    queueMicrotask(() => (key ? valueField() : field('[role=combobox]'))?.focus())
  }
  const saveOnLeaving = ({ relatedTarget }: FocusEvent) => {
    // not when the window loses the focus: the value may be half typed
    if (document.hasFocus() && !row.current?.contains(relatedTarget)) void save()
  }
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: takes Escape from the fields inside
    <div
      ref={row}
      className="attribute-row named-values"
      data-draft
      onKeyDown={({ key, defaultPrevented, target }) => {
        if (key === 'Escape' && !defaultPrevented && row.current?.contains(target as Node)) close()
      }}
    >
      <div className="attribute-key">
        <AttributeTypeMenu type={type} disabled={groupType !== undefined} onChange={changeType} />
        <AttributeKeyCombobox
          {...of}
          autoFocus
          type={type}
          value={draft.key}
          onChange={(text, isKeySuggested) => change({ key: text, isKeySuggested })}
          onSelect={focusValue}
          onTab={focusValue}
          onKeyDown={atEnter(isComplete ? saveAndWriteOn : focusValue)}
        />
      </div>
      <div data-draft-value className="flex min-w-0 items-start gap-0.5">
        {type === 'date' ? (
          <AttributeDateField
            projectId={of.projectId}
            value={draft.date}
            dateType={draft.dateType}
            onDateTypeChange={dateType =>
              dateType !== draft.dateType && change({ dateType, date: {} })
            }
            onChange={date => change({ date })}
          />
        ) : (
          <AttributeValueField
            type={type}
            value={draft.value}
            aria-invalid={problem !== undefined}
            onChange={event => change({ value: event.target.value })}
            onKeyDown={atEnter(saveAndWriteOn)}
            onBlur={saveOnLeaving}
          />
        )}
        <Button
          variant="ghost"
          size="iconXs"
          aria-label={t('common.save')}
          disabled={!isComplete}
          onClick={saveAndWriteOn}
        >
          <Glyph name="check" />
        </Button>
        <Button
          variant="ghost"
          size="iconXs"
          aria-label={t('concept.attributes.cancelAddAriaLabel')}
          onClick={close}
        >
          <Glyph name="cross" size={12} />
        </Button>
      </div>
      <FieldProblem problem={problem} />
    </div>
  )
}
