/*
 * Lets the user choose a relationship type of the project, or create one from a name typed into
 * the box. The choice belongs to the parent, and a newly saved type is reported to it just like
 * one picked from the list.
 */
import { useSurface } from '@pages/foundation/concepts/concept-style'
import { useRelationshipTypes } from '@pages/foundation/data/relationships/relationship-types'
import { SelectionCombobox } from '@pages/foundation/kit/fields/selection-combobox'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useState } from 'react'
import { toTypeOption } from '../../concepts/types/concept-type-selector'
import { RelationshipTypeDialog } from '../relationship-type-dialog'

type Props = {
  readonly projectId: number
  readonly value: number | null
  readonly autoFocus?: boolean
  readonly onChange: (typeId: number | null) => void
}

export function RelationshipTypeField({ projectId, value, autoFocus, onChange }: Props) {
  const { t } = useTranslation()
  const surface = useSurface('popover')
  // An empty list stands in until the types have loaded, so the box can be drawn at once.
  const { data: types = [] } = useRelationshipTypes(projectId)
  // The typed name doubles as the open state of the dialog, with null for closed.
  const [newName, setNewName] = useState<string | null>(null)
  // A cleared choice has to stay null, since `Number(null)` would turn it into the id 0.
  return (
    <>
      <SelectionCombobox
        className="min-w-0 flex-1"
        aria-label={t('relationships.editor.type')}
        placeholder={t('relationships.editor.typePlaceholder')}
        options={types.map(type => toTypeOption(type, surface))}
        value={value}
        autoFocus={autoFocus}
        onChange={id => onChange(id === null ? null : Number(id))}
        onCreate={setNewName}
        createActionLabel={t('relationships.editor.createNewType')}
      />
      {newName !== null && (
        <RelationshipTypeDialog
          projectId={projectId}
          initialName={newName}
          onSaved={({ id }) => onChange(id)}
          onClose={() => setNewName(null)}
        />
      )}
    </>
  )
}
