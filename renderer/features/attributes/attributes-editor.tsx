import { useReorderAttributes } from '@pages/foundation/data/attributes/attributes'
import { reportFailure } from '@pages/foundation/kit/popups/report-failure'
import { GroupedSortableList } from '@pages/foundation/kit/sections/grouped-sortable-list'
import { useTranslation } from '@pages/foundation/texts/translate'
import { putFirst } from '@shared/utils/put-first'
import { useState } from 'react'
import { AttributeGroupRow } from './attribute-group-row'
import { type AttributeGroup, idsOf } from './attribute-groups'
import type { AttributeOwnerProps } from './attribute-owner'

type Props = AttributeOwnerProps & { readonly groups: readonly AttributeGroup[] }

/** The groups of attributes, edited in place and dragged into their order. */
export function AttributesEditor({ groups, ...of }: Props) {
  const { t } = useTranslation()
  const { mutate } = useReorderAttributes()
  const [emptiedId, setEmptiedId] = useState<number>()
  const reorder = (ids: readonly number[]) =>
    mutate({ owner: of.owner, ids }, { onError: reportFailure })
  return (
    <GroupedSortableList
      items={groups}
      dragMode="row"
      dragHandleAriaLabel={t('concept.attributes.reorderAttribute')}
      nameOf={({ key }) => key}
      dropZoneIdPrefix="attribute-group"
      onReorder={ids => reorder(putFirst(groups, ids, ({ id }) => id).flatMap(idsOf))}
      renderItem={group => (
        <AttributeGroupRow
          {...of}
          group={group}
          awaitsValue={group.id === emptiedId}
          onEmptied={setEmptiedId}
          onReorder={ids =>
            reorder(groups.flatMap(other => (other === group ? ids : idsOf(other))))
          }
        />
      )}
    />
  )
}
