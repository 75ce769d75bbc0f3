/*
 * Offers the project's types in a combobox and reports the chosen id, or null for none. Creating
 * goes a longer way: the typed name opens the dialog, and the id of the saved type is then
 * reported like any other choice.
 */
import {
  colorForSurface,
  type SurfaceToken,
  useSurface,
} from '@pages/foundation/concepts/concept-style'
import { type ConceptType, useConceptTypes } from '@pages/foundation/data/concepts/concept-types'
import { useNamesakeHints } from '@pages/foundation/data/mentions/namesakes'
import type { ComboboxOption } from '@pages/foundation/kit/fields/combobox-options'
import { SelectionCombobox } from '@pages/foundation/kit/fields/selection-combobox'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useState } from 'react'
import { ConceptTypeDialog } from './concept-type-dialog'

/**
 * The surface is the background the icon will stand on, so an option made for one background
 * should not be reused on another.
 */
export const toTypeOption = (
  type: Pick<ConceptType, 'id' | 'name' | 'icon' | 'color'>,
  surface: string,
): ComboboxOption => ({
  value: type.id,
  label: type.name,
  icon: type.icon || undefined,
  iconColor: colorForSurface(type.color, surface) ?? null,
})

type Props = {
  readonly projectId: number
  readonly surface: SurfaceToken
  readonly value: number | null
  readonly onChange: (typeId: number | null) => void
}

/** Chooses a concept's type, or none, or makes a new one. */
export function ConceptTypeSelector({ projectId, value, onChange, ...props }: Props) {
  const { t } = useTranslation()
  const listSurface = useSurface('popover')
  // The icon of the chosen type stands in the field, which may have another background than the
  // list, so its colour is worked out twice.
  const fieldSurface = useSurface(props.surface)
  // Until the types are loaded the list is empty, even if a value is set.
  const { data: types = [] } = useConceptTypes(projectId)
  const hintOf = useNamesakeHints()
  // Null means that the dialog is closed. An empty string is a name too and opens it, hence the
  // comparison with null below.
  const [newName, setNewName] = useState<string | null>(null)
  // Null has to be passed on before the conversion, because Number(null) is 0 and would look like
  // an id.
  return (
    <>
      <SelectionCombobox
        clearable
        className="min-w-0 flex-1"
        aria-label={t('common.type')}
        placeholder={t('editor.mention.selectType')}
        clearLabel={t('concept.typeSelector.removeType')}
        options={types.map(type => ({
          ...toTypeOption(type, listSurface),
          hint: hintOf('type', type.id),
          fieldIconColor: colorForSurface(type.color, fieldSurface),
        }))}
        value={value}
        onChange={id => onChange(id === null ? null : Number(id))}
        onCreate={setNewName}
        createActionLabel={t('relationships.editor.createNewType')}
        createActionPosition="first"
      />
      {newName !== null && (
        <ConceptTypeDialog
          projectId={projectId}
          target={{ parentTypeId: null, name: newName }}
          onSaved={({ id }) => onChange(id)}
          onClose={() => setNewName(null)}
        />
      )}
    </>
  )
}
