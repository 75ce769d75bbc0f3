import { conceptsById, conceptsQueryOptions } from '@pages/foundation/data/concepts/concepts'
import {
  type ProjectFiles,
  projectFilesQueryOptions,
} from '@pages/foundation/data/files/project-files'
import { useManuscripts } from '@pages/foundation/data/manuscripts/manuscripts'
import { useDeletedItems } from '@pages/foundation/data/trash/use-trash'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useOpenProjectId } from '@pages/workspace/open-project'
import { fixedRouteTitle } from '@pages/workspace/tabs/route-title'
import { parseEntityPath } from '@shared/content/entity-path'
import { useQuery } from '@tanstack/react-query'

type TitledEntity = { readonly name: string | null; readonly icon?: string | null }

/** The segment or folder that a path names, out of the list that the sidebar has loaded anyway. */
function entityAt(url: string, files: ProjectFiles | undefined): TitledEntity | undefined {
  const entity = parseEntityPath(url)
  if (!files || (entity?.type !== 'segment' && entity?.type !== 'folder')) return undefined
  const entities: readonly (TitledEntity & { readonly id: number })[] = files[`${entity.type}s`]
  return entities.find(({ id }) => id === entity.id)
}

/** What a tab says about its page: the name of its document, or the title of the page. */
export function usePageTitle(url: string, storedName: string) {
  const { t } = useTranslation()
  const projectId = useOpenProjectId()
  const page = parseEntityPath(url)
  const conceptId = page?.type === 'concept' ? page.id : null
  const file = useQuery({
    ...projectFilesQueryOptions(projectId),
    select: files => pickTitle(entityAt(url, files)),
  })
  const concept = useQuery({
    ...conceptsQueryOptions(conceptId && projectId),
    select: rows => pickTitle(conceptsById(rows).get(conceptId!)?.concepts),
  })
  const { data: entity, isLoading } = conceptId === null ? file : concept
  const loadingTitle = page && isLoading ? t('common.loading') : null
  const manuscripts = useManuscripts(page?.type === 'manuscript' ? projectId : null).data
  const manuscriptName = manuscripts?.find(({ id }) => id === page?.id)?.name
  const isGone = page !== null && page.type !== 'manuscript' && !entity && !isLoading
  const trashedName = useDeletedItems(isGone ? projectId : null).data?.find(
    ({ type, id }) => type === page?.type && id === page.id,
  )?.name
  return {
    title:
      (entity?.name ?? manuscriptName ?? trashedName)?.trim() ||
      loadingTitle ||
      fixedRouteTitle(url) ||
      storedName,
    icon: entity?.icon ?? null,
  }
}

/** Selects only what is shown, so that other changes don't rerender the tab. */
const pickTitle = (entity: TitledEntity | undefined) =>
  entity && { name: entity.name, icon: entity.icon ?? null }
