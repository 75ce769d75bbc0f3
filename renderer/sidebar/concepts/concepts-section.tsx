/*
 * Shows the concepts of a project as a sidebar section: its header menus, then a load failure, an
 * empty state or the tree. Types, concepts and display preferences are read here and passed down,
 * and changes to the preferences are saved from the options menu. One type dialog serves both the
 * header and the rows of the tree, which open it by setting its target. After a save, the section
 * and the affected types are opened so that the result can be seen.
 */
import CubeIcon from '@hugeicons/core-free-icons/CubeIcon'
import Grid3x3Icon from '@hugeicons/core-free-icons/Grid3x3Icon'
import PenOffIcon from '@hugeicons/core-free-icons/PenOffIcon'
import { SidebarDefaultsMenuEntry } from '@pages/features/concepts/customisation/sidebar-defaults-menu-entry'
import {
  ConceptTypeDialog,
  type TypeDialogTarget,
} from '@pages/features/concepts/types/concept-type-dialog'
import { useCreateAndOpenConcept } from '@pages/features/concepts/use-create-and-open-concept'
import { useConceptTypes } from '@pages/foundation/data/concepts/concept-types'
import { useConcepts } from '@pages/foundation/data/concepts/concepts'
import {
  type SidebarTagDisplayPreferences,
  useSidebarTagDisplayPreferences,
  useUpsertSidebarTagDisplayPreferences,
} from '@pages/foundation/data/preferences/sidebar-display-preferences'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import {
  DropdownMenuSeparator,
  DropdownMenuSwitchItem,
} from '@pages/foundation/kit/menus/dropdown-menu'
import { useTranslation } from '@pages/foundation/texts/translate'
import { LoadFailure } from '@pages/workspace/page-frame/load-failure'
import { DEFAULT_SIDEBAR_TAG_DISPLAY_PREFERENCES } from '@shared/preferences/sidebar-tag-display-preferences'
import { useAtom, useSetAtom } from 'jotai'
import { useState } from 'react'
import { SidebarEmptyState } from '../sections/sidebar-empty-state'
import { SidebarSection } from '../sections/sidebar-section'
import { TreeOptionsMenu } from '../sections/tree-options-menu'
import { openConceptsSectionAtom, setTypeOpenAtom } from '../tree/open-folders'
import { ConceptTree } from './concept-tree'
import { TypeAddMenu } from './type-add-menu'

/** The section of the sidebar that holds the world. */
export function ConceptsSection({ projectId }: { readonly projectId: number }) {
  const { t } = useTranslation()
  // Kept in an atom rather than local state, so that it outlives this component and can be shared.
  const [isOpen, setIsOpen] = useAtom(openConceptsSectionAtom)
  const setTypeOpen = useSetAtom(setTypeOpenAtom)
  // Null means closed. The header sets a target with a null parent for a new type at the top; type
  // rows set a parent id for a new type inside, or a type to edit.
  const [dialog, setDialog] = useState<TypeDialogTarget | null>(null)
  // Stays set after the dialog closes, until another save replaces it, and reaches the tree as its
  // new item.
  const [savedTypeId, setSavedTypeId] = useState<number>()
  const types = useConceptTypes(projectId)
  const concepts = useConcepts(projectId)
  // The defaults stand in while the preferences have no data, so the fields of the look can be
  // read without checks.
  const look =
    useSidebarTagDisplayPreferences(projectId, 'concepts').data ??
    DEFAULT_SIDEBAR_TAG_DISPLAY_PREFERENCES
  const { mutate } = useUpsertSidebarTagDisplayPreferences()
  // Sends only the fields that changed, along with the project and scope. Switching the dots, for
  // example, sends that one setting and leaves the others out.
  const change = (changes: Partial<SidebarTagDisplayPreferences>) =>
    mutate({ ...changes, projectId, scope: 'concepts' })
  const createConcept = useCreateAndOpenConcept(projectId)
  // Read once here because the menu switch and the tree must agree on it.
  const areAllExcluded = look.excludeAllConceptsFromWordCount
  // Used by the header menu and the empty state alike. The section is opened first, as it may be
  // closed when the header menu is used; no parent type is passed, unlike in the menu of a type
  // row.
  const addConcept = () => {
    setIsOpen(true)
    void createConcept()
  }
  // If both queries fail, the error of the types is shown. A retry still fetches each failed query
  // again and leaves the other alone.
  const failure = types.error ?? concepts.error
  // Both lists must have arrived. While one is loading its length is undefined, which is not 0, so
  // the empty state does not flash up before the data is there.
  const isEmpty = types.data?.length === 0 && concepts.data?.length === 0
  // The failure does not exclude the tree: if a query holds an error along with earlier data, both
  // are shown. With neither data nor an error, the section has no content yet.
  return (
    <div
      className={`concepts-slate secondary-sidebar-surface ${look.fadedDotBackgroundEnabled ? 'faded-dot-bg' : ''}`}
    >
      <SidebarSection
        icon={<LineIcon icon={CubeIcon} />}
        label={t('common.concepts')}
        ariaLabel={t('sidebar.concepts.toggleSection')}
        tone="secondary-sidebar"
        className="bg-background"
        open={isOpen}
        setOpen={setIsOpen}
        data-tutorial="concepts"
        listStyle={look.listStyle}
        folderStyle={look.folderStyle}
        sortButton={
          <TypeAddMenu
            onCreateConcept={addConcept}
            onCreateType={() => setDialog({ parentTypeId: null })}
          />
        }
        dropdownMenu={
          <TreeOptionsMenu projectId={projectId} scope="concepts" look={look}>
            <DropdownMenuSeparator />
            <DropdownMenuSwitchItem
              checked={look.fadedDotBackgroundEnabled}
              onCheckedChange={fadedDotBackgroundEnabled => change({ fadedDotBackgroundEnabled })}
            >
              <LineIcon icon={Grid3x3Icon} />
              {t('sidebar.tags.fadedDotBackground')}
            </DropdownMenuSwitchItem>
            <DropdownMenuSwitchItem
              checked={areAllExcluded}
              onCheckedChange={isOn => change({ excludeAllConceptsFromWordCount: isOn })}
            >
              <LineIcon icon={PenOffIcon} />
              {t('sidebar.tags.excludeAllFromWordCount')}
            </DropdownMenuSwitchItem>
            <DropdownMenuSeparator />
            <SidebarDefaultsMenuEntry projectId={projectId} scope={{ kind: 'project' }} />
          </TreeOptionsMenu>
        }
      >
        {failure && (
          <LoadFailure
            error={failure}
            onRetry={() => [types, concepts].map(query => query.isError && query.refetch())}
            text={t('sidebar.concepts.loadError')}
          />
        )}
        {isEmpty && <EmptyConcepts onCreate={addConcept} />}
        {!isEmpty && types.data && concepts.data && (
          <ConceptTree
            projectId={projectId}
            types={types.data}
            concepts={concepts.data}
            newTypeId={savedTypeId}
            listStyle={look.listStyle}
            isPreviewed={look.hoverPreviewEnabled}
            areAllExcluded={areAllExcluded}
            openTypeDialog={setDialog}
          />
        )}
      </SidebarSection>
      {dialog && (
        <ConceptTypeDialog
          projectId={projectId}
          target={dialog}
          onClose={() => setDialog(null)}
          onSaved={({ id, parent_type_id }) => {
            // The type may have been created from the header while the section was closed.
            setIsOpen(true)
            // Lets the tree know which row is the new one.
            setSavedTypeId(id)
            // A type 7 inside type 3 opens 3 and then 7. A type at the top has no parent, so its
            // own id takes that place and is merely opened twice.
            for (const typeId of [parent_type_id ?? id, id]) setTypeOpen(typeId, true)
          }}
        />
      )}
    </div>
  )
}

/**
 * The literal tuple keeps the numbers as 1 to 4 in the types, so the text keys are exactly
 * emptyExample1 to emptyExample4. A plain array would widen them to any number.
 */
function EmptyConcepts({ onCreate }: { readonly onCreate: () => void }) {
  const { t } = useTranslation()
  return (
    <SidebarEmptyState
      tone="secondary-sidebar"
      description={t('sidebar.concepts.emptyDescription')}
      examples={([1, 2, 3, 4] as const).map(number => t(`sidebar.concepts.emptyExample${number}`))}
      createButtonText={t('common.createConcept')}
      onCreateAction={onCreate}
    />
  )
}
