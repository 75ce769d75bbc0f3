import ArrowDataTransferHorizontalIcon from '@hugeicons/core-free-icons/ArrowDataTransferHorizontalIcon'
import {
  type RelationshipType,
  useCreateRelationshipType,
  useDeleteRelationshipType,
  useUpdateRelationshipType,
} from '@pages/foundation/data/relationships/relationship-types'
import {
  type DeletedItem,
  deletedItemsQuery,
  useRestoreDeletedItems,
} from '@pages/foundation/data/trash/use-trash'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { Button } from '@pages/foundation/kit/button'
import { Field, FieldLabel } from '@pages/foundation/kit/fields/field'
import { Input } from '@pages/foundation/kit/fields/input'
import { DeleteConfirmDialog } from '@pages/foundation/kit/popups/delete-confirm-dialog'
import { attempt } from '@pages/foundation/kit/popups/report-failure'
import { useTranslation } from '@pages/foundation/texts/translate'
import { isNameTakenError } from '@shared/storage/constraint-failures'
import { isSameName } from '@shared/utils/same-name'
import { useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { TypeFormDialog, type TypeLooks, toTypeLooks } from '../concepts/types/type-form-dialog'

type Props = {
  readonly projectId: number
  /** The type to edit. Without one, a new type is made. */
  readonly type?: RelationshipType
  readonly initialName?: string
  /** Also after a type of that name was restored instead. */
  readonly onSaved?: (type: Pick<RelationshipType, 'id'>) => void
  readonly onClose: () => void
}

export function RelationshipTypeDialog({ projectId, type, initialName, onSaved, onClose }: Props) {
  const { t } = useTranslation()
  const [labels, setLabels] = useState({
    source_label: type?.source_label ?? '',
    target_label: type?.target_label ?? '',
  })
  const { mutateAsync: create } = useCreateRelationshipType(projectId)
  const { mutateAsync: update } = useUpdateRelationshipType(projectId)
  const { mutateAsync: restore } = useRestoreDeletedItems(projectId)
  const client = useQueryClient()
  const [namesake, setNamesake] = useState<DeletedItem>()
  const save = async (looks: TypeLooks) => {
    const fields = { ...looks, ...labels }
    try {
      const saved = await (type ? update({ id: type.id, ...fields }) : create(fields))
      if (saved) onSaved?.(saved)
    } catch (error) {
      if (!isNameTakenError(error)) throw error
      // what is in the trash keeps its name, so that it can come back
      const trash = await client.fetchQuery(deletedItemsQuery(projectId))
      const found = trash.find(
        each => each.type === 'relationshipType' && isSameName(each.name, looks.name),
      )
      setNamesake(found)
      throw found ? new Error(t('relationships.typeDialog.nameInTrash')) : error
    }
  }
  /** A new type goes on as the one of its name, which keeps what the form leaves empty. */
  const restoreAs =
    ({ id, type }: DeletedItem) =>
    async (looks: TypeLooks) => {
      await restore([{ id, type }])
      const typed = Object.entries({ ...looks, ...labels }).filter(([, text]) => text)
      await update({ id, ...Object.fromEntries(typed) })
      onSaved?.({ id })
    }
  const labelField = (field: keyof typeof labels, direction: 'forward' | 'reverse') => (
    <Field>
      <FieldLabel className="text-xs font-normal text-muted-foreground">
        {t(`relationships.typeDialog.${direction}`)}
      </FieldLabel>
      <Input
        value={labels[field]}
        placeholder={t(`relationships.typeDialog.${direction}Example`)}
        onValueChange={text => setLabels({ ...labels, [field]: text })}
      />
    </Field>
  )
  return (
    <TypeFormDialog
      title={t(`relationships.typeDialog.${type ? 'editTitle' : 'createTitle'}`)}
      isNew={!type}
      isNameTyped={!type}
      initial={toTypeLooks(type ?? { name: initialName })}
      onSubmit={save}
      onClose={onClose}
      footerStart={
        type && <DeleteTypeButton projectId={projectId} type={type} onDeleted={onClose} />
      }
      remedy={
        type || !namesake
          ? undefined
          : {
              label: t('relationships.typeDialog.restoreNamesake', { name: namesake.name }),
              onSubmit: restoreAs(namesake),
            }
      }
    >
      <fieldset className="grid grid-cols-[minmax(0,1fr)_auto_minmax(0,1fr)] items-end gap-1">
        <legend className="mb-1 font-semibold">{t('relationships.typeDialog.labels')}</legend>
        {labelField('source_label', 'forward')}
        <Button
          variant="ghost"
          size="icon"
          tooltip={t('relationships.typeDialog.swapLabels')}
          onClick={() =>
            setLabels({ source_label: labels.target_label, target_label: labels.source_label })
          }
        >
          <LineIcon icon={ArrowDataTransferHorizontalIcon} />
        </Button>
        {labelField('target_label', 'reverse')}
        <p className="col-span-full text-xs text-muted-foreground">
          {t('relationships.typeDialog.labelFallback')}
        </p>
      </fieldset>
    </TypeFormDialog>
  )
}

type DeleteProps = {
  readonly projectId: number
  readonly type: RelationshipType
  readonly onDeleted: () => void
}

function DeleteTypeButton({ projectId, type, onDeleted }: DeleteProps) {
  const { t } = useTranslation()
  const [isAsking, setIsAsking] = useState(false)
  const { mutateAsync: remove, isPending } = useDeleteRelationshipType(projectId)
  return (
    <>
      <Button
        variant="ghost"
        className="me-auto text-destructive"
        onClick={() => setIsAsking(true)}
      >
        {t('common.delete')}
      </Button>
      <DeleteConfirmDialog
        open={isAsking}
        onOpenChange={setIsAsking}
        title={t('relationships.typeDialog.deleteTitle')}
        description={t('tags.settings.deleteDescription', {
          name: type.name || t('relationships.typeDialog.unnamed'),
        })}
        loading={isPending}
        onConfirm={() => attempt(() => remove(type.id).then(onDeleted))}
      />
    </>
  )
}
