/*
 * Draws pages as a nested list by cutting their slugs at the slashes. Pages are grouped by the
 * segment that follows the folder; a group with a page at exactly that path becomes a link, and
 * any other group becomes a heading over the same component, one level deeper.
 */
import File02Icon from '@hugeicons/core-free-icons/File02Icon'
import type { DocsPageRecord } from '@pages/features/help/catalogue/docs-page'
import { docsPath } from '@pages/features/help/catalogue/docs-path'
import { formatDocsSlugSegment } from '@pages/features/help/catalogue/docs-sections'
import { getDocsFolderIcon } from '@pages/features/help/docs-icons'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { groupPairs } from '@shared/utils/group-pairs'
import { SidebarNavLink } from '../navigation/sidebar-nav-link'

type DocsPageTreeProps = {
  readonly pages: readonly DocsPageRecord[]
  /** All pages lie below it; empty for the root. */
  readonly folder: string
  readonly current: string | undefined
}

/** Pages as links; those of a folder below it. */
export function DocsPageTree({ pages, folder, current }: DocsPageTreeProps) {
  // The root gets no slash. With folder 'guide', the slug 'guide/export/pdf' loses 'guide/' and is
  // grouped under 'export'; the next level has folder 'guide/export' and groups it under 'pdf',
  // where the slug equals the path and gives a link.
  const prefix = folder && `${folder}/`
  const byName = groupPairs(
    pages.map(page => [page.slug.slice(prefix.length).split('/')[0]!, page]),
  )
  return [...byName].map(([name, below]) => {
    const path = prefix + name
    const page = below.find(({ slug }) => slug === path)
    return page ? (
      <SidebarNavLink
        key={path}
        to={docsPath(path)}
        active={path === current}
        icon={<LineIcon icon={File02Icon} />}
        name={page.title}
      />
    ) : (
      <div key={path}>
        <p className="flex h-7 items-center gap-2 px-2 text-muted-foreground">
          <LineIcon icon={getDocsFolderIcon(name)} />
          {formatDocsSlugSegment(name)}
        </p>
        <div className="ms-6">
          <DocsPageTree pages={below} folder={path} current={current} />
        </div>
      </div>
    )
  })
}
