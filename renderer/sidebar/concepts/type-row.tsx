/*
 * Draws the row of a type and its two menus, one for adding to the type and one for acting on it.
 * Pressing the row toggles the type through the open state shared in the tree's context. Renaming
 * comes in with the place data, while editing opens the dialog that the section owns. Changes to
 * the word count and deletions are sent as mutations, with failures reported by the attempt
 * helper.
 */
import Folder01Icon from '@hugeicons/core-free-icons/Folder01Icon'
import PencilEdit01Icon from '@hugeicons/core-free-icons/PencilEdit01Icon'
import { SidebarDefaultsMenuEntry } from '@pages/features/concepts/customisation/sidebar-defaults-menu-entry'
import { useCreateAndOpenConcept } from '@pages/features/concepts/use-create-and-open-concept'
import { useDeleteConceptType } from '@pages/features/concepts/use-delete-concept'
import { useUpdateConceptType } from '@pages/foundation/data/concepts/concept-types'
import { renderIconByName } from '@pages/foundation/icons/icon'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { DropdownMenuItem, DropdownMenuSeparator } from '@pages/foundation/kit/menus/dropdown-menu'
import { attempt } from '@pages/foundation/kit/popups/report-failure'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { CSSProperties } from 'react'
import { SidebarExclusionMark } from '../menus/exclusions'
import type { MenuOpenState } from '../menus/menu-open-state'
import { RowActionsMenu } from '../menus/row-actions-menu'
import { RowDropArea } from '../tree/drag/row-drop-area'
import { TreeItem, type TreePlace } from '../tree/tree-item'
import { useConceptTree } from './concept-tree-context'
import type { TypeItem } from './concept-tree-items'
import { TypeAddMenu } from './type-add-menu'

/**
 * A reason means that the word count is decided outside this type, so its own switch is locked.
 */
type TypeProps = { readonly type: TypeItem; readonly lockedReason?: string }

/** A type has no page: its row opens and closes it. */
export function TypeRow({
  type,
  isDropPlace,
  lockedReason,
  ...place
}: TreePlace & TypeProps & { readonly isDropPlace: boolean }) {
  const { t } = useTranslation()
  const { colors, setTypeOpen } = useConceptTree()
  // The flag is stored as 1 or 0. The mark shows only a choice made on this type: a flag of 1 with
  // a locked reason gets no mark.
  const isMarked = type.exclude_from_word_count === 1 && !lockedReason
  // Needs a key because it is passed in an array.
  const mark = (
    <SidebarExclusionMark key="exclusion" excludedFromWordCount excludedFromOutline={false} />
  )
  // The action count must match the two buttons that TypeActions renders, the add menu and the
  // actions menu. A type without a usable icon falls back to the folder. The cast on the style is
  // needed because React's style type has no custom properties.
  return (
    <TreeItem
      {...place}
      type="concept-type"
      id={type.id}
      name={type.name}
      typeName={t('common.type')}
      tone="secondary-sidebar"
      color={colors.own(type)}
      icon={
        renderIconByName(type.icon, { size: 16, strokeWidth: 1.5 }) ?? (
          <LineIcon icon={Folder01Icon} />
        )
      }
      marks={isMarked ? [mark] : undefined}
      actionCount={2}
      renderActions={menu => <TypeActions type={type} lockedReason={lockedReason} menu={menu} />}
      onPress={() => setTypeOpen(type.id, !place.row.isOpen)}
      rowProps={{
        'data-sidebar-folder-row': true,
        style: { '--sidebar-folder-chip-icon-color': colors.chip(type) } as CSSProperties,
      }}
    >
      {isDropPlace && <RowDropArea id={type.id} name={type.name} />}
    </TreeItem>
  )
}

/**
 * The menu state belongs to the actions menu alone; the add menu does not receive it.
 */
function TypeActions({ type, lockedReason, menu }: TypeProps & { readonly menu: MenuOpenState }) {
  const { t } = useTranslation()
  const { id } = type
  const { projectId, setTypeOpen, openTypeDialog } = useConceptTree()
  const createConcept = useCreateAndOpenConcept(projectId)
  const { mutateAsync: update } = useUpdateConceptType(projectId)
  const { mutateAsync: remove } = useDeleteConceptType(projectId)
  // The type's own flag, apart from what is decided above it. The toggle works from this one.
  const isExcluded = type.exclude_from_word_count === 1
  // A locked type is shown as excluded even if its own flag is 0. The toggle writes the opposite
  // of the own flag, so 1 becomes 0 and 0 becomes 1. Editing passes the whole type to the dialog,
  // whereas adding passes only the parent id.
  return (
    <>
      <TypeAddMenu
        onCreateConcept={() => {
          // Opens the type before the concept is made, so that the new row is not hidden in a
          // closed type. The handler does not wait for the creation.
          setTypeOpen(id, true)
          void createConcept(id)
        }}
        onCreateType={() => openTypeDialog({ parentTypeId: id })}
      />
      <RowActionsMenu
        {...menu}
        label={t('sidebar.items.openTypeActionsMenu')}
        tooltip={t('sidebar.items.typeActionsTooltip')}
        currentName={type.name}
        isExcludedFromWordCount={isExcluded || lockedReason !== undefined}
        onToggleExcludeFromWordCount={() =>
          attempt(() => update({ id, exclude_from_word_count: isExcluded ? 0 : 1 }))
        }
        wordCountExclusionLockedReason={lockedReason}
        deleteLabel={t('common.shared.deleteType')}
        onDelete={() => attempt(() => remove(id))}
      >
        <DropdownMenuItem onClick={() => openTypeDialog({ type })}>
          <LineIcon icon={PencilEdit01Icon} />
          {t('common.shared.editType')}
        </DropdownMenuItem>
        <SidebarDefaultsMenuEntry projectId={projectId} scope={{ kind: 'type', id }} />
        <DropdownMenuSeparator />
      </RowActionsMenu>
    </>
  )
}
