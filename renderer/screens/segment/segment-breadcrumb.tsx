import File02Icon from '@hugeicons/core-free-icons/File02Icon'
import Folder01Icon from '@hugeicons/core-free-icons/Folder01Icon'
import { useProjectFiles } from '@pages/foundation/data/files/project-files'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import {
  BreadcrumbItem,
  BreadcrumbLink,
  BreadcrumbList,
  BreadcrumbSeparator,
  NavigationBreadcrumb,
  shrinkByLength,
} from '@pages/foundation/kit/breadcrumb'
import { useTranslation } from '@pages/foundation/texts/translate'
import { PageLink } from '@pages/workspace/navigation'
import { entityPath } from '@shared/content/entity-path'
import { Fragment, memo } from 'react'
import { folderPath } from './folder-path'

/** A narrow bar keeps its room for the segment's own name. */
const ONLY_WITH_ROOM = '@max-2xl/topbar:hidden'

type Props = {
  readonly projectId: number
  readonly folderId: number | null
  readonly name: string
}

/** Memoized: the bar that holds it re-renders with each save. */
export const SegmentBreadcrumb = memo(function SegmentBreadcrumb({
  projectId,
  folderId,
  name: segmentName,
}: Props) {
  const { t } = useTranslation()
  const { data: files } = useProjectFiles(projectId)
  return (
    <NavigationBreadcrumb className="min-w-0">
      <BreadcrumbList className="flex-nowrap">
        {folderPath(files?.folders ?? [], folderId).map(({ id, name }) => (
          <Fragment key={id}>
            <BreadcrumbItem
              className={`min-w-8 ${ONLY_WITH_ROOM}`}
              style={shrinkByLength(name ?? '')}
            >
              <BreadcrumbLink
                className="crumb"
                aria-label={t('navigation.goToFolder', { name: name ?? '' })}
                render={<PageLink to={entityPath('folder', id)} />}
              >
                <LineIcon icon={Folder01Icon} size={14} />
                <span title={name ?? undefined}>{name}</span>
              </BreadcrumbLink>
            </BreadcrumbItem>
            <BreadcrumbSeparator className={ONLY_WITH_ROOM} />
          </Fragment>
        ))}
        <BreadcrumbItem className="min-w-0">
          <span aria-current="page" className="crumb max-w-80">
            <LineIcon icon={File02Icon} size={14} />
            <span title={segmentName}>{segmentName}</span>
          </span>
        </BreadcrumbItem>
      </BreadcrumbList>
    </NavigationBreadcrumb>
  )
})
