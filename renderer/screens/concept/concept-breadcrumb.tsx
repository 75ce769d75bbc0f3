/*
 * Draws the path to a concept: the chain of its types, then its own name. Each type opens a
 * searchable menu of the concepts that have it, and choosing one navigates there. The types and
 * concepts come from queries by project, and both fall back to empty lists until they have loaded.
 * Colors are adjusted to the surface they stand on, which differs between the bar and its menus.
 */
import Folder01Icon from '@hugeicons/core-free-icons/Folder01Icon'
import { ConceptIcon } from '@pages/foundation/concepts/concept-icon'
import { conceptColorStyle, useSurface } from '@pages/foundation/concepts/concept-style'
import { type ConceptType, useConceptTypes } from '@pages/foundation/data/concepts/concept-types'
import { useConcepts } from '@pages/foundation/data/concepts/concepts'
import type { ConceptRecord } from '@pages/foundation/data/documents/entity-records'
import { renderIconByName } from '@pages/foundation/icons/icon'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import {
  BreadcrumbItem,
  BreadcrumbList,
  BreadcrumbSeparator,
  NavigationBreadcrumb,
} from '@pages/foundation/kit/breadcrumb'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuTrigger,
} from '@pages/foundation/kit/menus/dropdown-menu'
import { MenuOfNames } from '@pages/foundation/kit/menus/menu-of-names'
import { SearchableMenu } from '@pages/foundation/kit/menus/menu-search'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useGoTo } from '@pages/workspace/navigation'
import { typeChain } from '@shared/concepts/type-tree'
import { entityPath } from '@shared/content/entity-path'
import { sortItems } from '@shared/tree/tree-order'
import { Fragment } from 'react'

/** A narrow bar keeps its room for the concept's own name. */
const ONLY_WITH_ROOM = '@max-2xl/topbar:hidden'

/**
 * The chain is drawn reversed, so its first entry ends up next to the concept's name. Since
 * reverse works in place, typeChain has to return an array that nothing else holds. A type and the
 * separator after it hide under the same class, or a narrow bar would show separators with nothing
 * between them. A type whose icon name yields no icon gets a folder.
 */
export function ConceptBreadcrumb({ concept }: { readonly concept: ConceptRecord }) {
  const { data: types = [] } = useConceptTypes(concept.project_id)
  const surface = useSurface('background')
  // The concept's name comes from the record, not from the queried lists, so it shows before the
  // types have loaded.
  const { name, icon, color, type } = concept
  return (
    <NavigationBreadcrumb className="min-w-0">
      <BreadcrumbList className="flex-nowrap">
        {typeChain(types, concept.type_id)
          .reverse()
          .map(ancestor => (
            <Fragment key={ancestor.id}>
              <BreadcrumbItem className={`min-w-8 shrink-20 ${ONLY_WITH_ROOM}`}>
                <SearchableMenu>
                  <DropdownMenu>
                    <DropdownMenuTrigger aria-haspopup="dialog" className="crumb">
                      {renderIconByName(ancestor.icon, { size: 14, strokeWidth: 1.5 }) ?? (
                        <LineIcon icon={Folder01Icon} size={14} />
                      )}
                      <span title={ancestor.name}>{ancestor.name}</span>
                    </DropdownMenuTrigger>
                    <DropdownMenuContent hasField className="max-w-72">
                      <ConceptsOfType type={ancestor} />
                    </DropdownMenuContent>
                  </DropdownMenu>
                </SearchableMenu>
              </BreadcrumbItem>
              <BreadcrumbSeparator className={ONLY_WITH_ROOM} />
            </Fragment>
          ))}
        <BreadcrumbItem className="min-w-0">
          <span aria-current="page" className="crumb max-w-80">
            <ConceptIcon icon={icon} type={type} surface={surface} size={14} />
            <span title={name} style={conceptColorStyle(color, type?.color, surface)}>
              {name}
            </span>
          </span>
        </BreadcrumbItem>
      </BreadcrumbList>
    </NavigationBreadcrumb>
  )
}

/**
 * Lists only concepts whose type is exactly this one; those of a type further down the chain are
 * in that type's own menu. The query returns the concepts of the whole project, so the filter runs
 * here, before sorting. While it loads, the menu gets the same empty list as for a type without
 * concepts.
 */
function ConceptsOfType({ type }: { readonly type: ConceptType }) {
  const { t } = useTranslation()
  const goTo = useGoTo()
  // The menu lies on the popover surface, not on the bar's background, so the same concept color
  // may need another shade here.
  const surface = useSurface('popover')
  const { data: rows = [] } = useConcepts(type.project_id)
  return (
    <MenuOfNames
      items={sortItems(rows.map(row => row.concepts).filter(({ type_id }) => type_id === type.id))}
      namesOf={({ name }) => name}
      placeholder={t('concept.attributes.importPlaceholder')}
      whyNothing={() => t('concept.attributes.importNoConcepts')}
      renderItem={({ id, name, icon, color }) => (
        <DropdownMenuItem key={id} onClick={() => goTo(entityPath('concept', id))}>
          <ConceptIcon icon={icon} type={type} surface={surface} size={14} />
          <span className="truncate" style={conceptColorStyle(color, type.color, surface)}>
            {name}
          </span>
        </DropdownMenuItem>
      )}
    />
  )
}
