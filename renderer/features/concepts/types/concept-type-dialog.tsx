/*
 * Connects the type form to the data layer, for editing a type as well as for making one. The
 * target decides which: with a type the form starts from its looks and saves an update, without
 * one it starts from a name and a random colour and creates.
 */
import {
  type ConceptType,
  useCreateConceptType,
  useUpdateConceptType,
} from '@pages/foundation/data/concepts/concept-types'
import { useTranslation } from '@pages/foundation/texts/translate'
import { randomDistinctColor } from '@shared/colors/distinct-colors'
import { TypeFormDialog, type TypeLooks, toTypeLooks } from './type-form-dialog'

/** A type to edit, or the place of a new one, with the name that the writer has already typed. */
export type TypeDialogTarget =
  | { readonly type: ConceptType; readonly parentTypeId?: never; readonly name?: never }
  | { readonly type?: never; readonly parentTypeId: number | null; readonly name?: string }

type Props = {
  readonly projectId: number
  readonly target: TypeDialogTarget
  readonly onSaved: (type: ConceptType) => void
  readonly onClose: () => void
}

export function ConceptTypeDialog({ projectId, target, onSaved, onClose }: Props) {
  const { t } = useTranslation()
  const { type, parentTypeId = null } = target
  const { mutateAsync: create } = useCreateConceptType(projectId)
  const { mutateAsync: update } = useUpdateConceptType(projectId)
  // Errors are not caught here, so a failed request reaches the form as the rejection of its
  // onSubmit.
  const save = async (looks: TypeLooks) => {
    const saved = type
      ? await update({ id: type.id, ...looks })
      : await create({ parentTypeId, ...looks })
    // Without a saved type in the answer, the caller is not told of a save.
    if (saved) onSaved(saved)
  }
  // A typed name wins. Otherwise a type below a parent starts with a default name and one at the
  // top level with none.
  const name = target.name || (parentTypeId ? t('common.shared.newType') : '')
  return (
    <TypeFormDialog
      title={t(type ? 'concept.typeDialog.editTitle' : 'concept.typeDialog.createTitle')}
      isNew={!type}
      isNameTyped={target.name !== undefined}
      initial={toTypeLooks(type ?? { name, color: randomDistinctColor() })}
      onSubmit={save}
      onClose={onClose}
    />
  )
}
