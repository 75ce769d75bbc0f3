import { useDeleteConcept } from '@pages/features/concepts/use-delete-concept'
import { useRenameConcept } from '@pages/features/concepts/use-rename-concept'
import { type ConceptFields, useUpdateConcept } from '@pages/features/concepts/use-update-concept'
import { useDuplicateEntity } from '@pages/features/documents/use-duplicate-entity'
import { ConceptIcon } from '@pages/foundation/concepts/concept-icon'
import { conceptColorStyle } from '@pages/foundation/concepts/concept-style'
import { attempt } from '@pages/foundation/kit/popups/report-failure'
import { useTranslation } from '@pages/foundation/texts/translate'
import { resolveConceptColor } from '@shared/colors/hex-color'
import type { MenuOpenState } from '../menus/menu-open-state'
import { SidebarItemActionsMenu } from '../menus/sidebar-item-actions-menu'
import { SidebarEntityRow } from '../tree/sidebar-entity-row'
import type { TreePlace } from '../tree/tree-item'
import { useConceptTree } from './concept-tree-context'
import type { ConceptItem, TypeItem } from './concept-tree-items'

type ConceptProps = {
  readonly concept: ConceptItem
  readonly type: TypeItem | undefined
  /** Why the word count is decided above; absent when it is not. */
  readonly lockedReason?: string
}

export function ConceptItemRow({
  concept,
  type,
  lockedReason,
  ...place
}: TreePlace & ConceptProps) {
  const { t } = useTranslation()
  const { surface, listStyle, isPreviewed } = useConceptTree()
  const isColored = listStyle === 'colorful' || concept.color !== null
  const nameStyle = isColored ? conceptColorStyle(concept.color, type?.color, surface) : {}
  return (
    <SidebarEntityRow
      {...place}
      type="concept"
      id={concept.id}
      name={concept.name}
      typeName={t('sidebar.items.types.concept')}
      tone="secondary-sidebar"
      icon={<ConceptIcon icon={concept.icon} type={type} surface={surface} />}
      contentColor={nameStyle.color}
      nameGradient={nameStyle.backgroundImage}
      isPreviewed={isPreviewed}
      labels={concept.labels}
      hasAlternateBranches={concept.hasAlternateBranches}
      readonly={concept.readonly === 1}
      isExcludedFromWordCount={concept.exclude_from_word_count === 1 && !lockedReason}
      renderActions={(menu, createBranch) => (
        <ConceptActions {...{ concept, type, lockedReason, menu, createBranch }} />
      )}
    />
  )
}

function ConceptActions({
  concept,
  type,
  lockedReason,
  menu,
  createBranch,
}: ConceptProps & { readonly menu: MenuOpenState; readonly createBranch: () => void }) {
  const { t } = useTranslation()
  const { id, name, project_id } = concept
  const { mutateAsync: rename } = useRenameConcept()
  const { mutate: duplicate, isDuplicating } = useDuplicateEntity('concept', id)
  const { mutateAsync: remove } = useDeleteConcept(project_id)
  const { mutateAsync: update } = useUpdateConcept()
  const change = (fields: ConceptFields) => attempt(() => update({ id, ...fields }))
  const isExcluded = concept.exclude_from_word_count === 1
  return (
    <SidebarItemActionsMenu
      {...menu}
      currentName={name}
      tagged={{ entityType: 'concept', entityId: id }}
      onRename={title => rename({ id, title })}
      onCreateBranch={createBranch}
      onDuplicate={duplicate}
      isDuplicating={isDuplicating}
      currentIcon={concept.icon}
      onIconSelect={icon => change({ icon })}
      onIconReset={() => change({ icon: null })}
      currentColor={resolveConceptColor(concept.color, type?.color)}
      onColorSelect={color => change({ color })}
      isExcludedFromWordCount={isExcluded || lockedReason !== undefined}
      onToggleExcludeFromWordCount={() => change({ exclude_from_word_count: isExcluded ? 0 : 1 })}
      wordCountExclusionLockedReason={lockedReason}
      deleteLabel={t('common.shared.deleteCount', { name })}
      onDelete={() => attempt(() => remove(id))}
    />
  )
}
