/*
 * Turns the slug of a help page into the steps of the top bar: the help itself, the chapter, the
 * folders between and the page. The menus are filled by comparing slug prefixes against the whole
 * catalogue.
 */
import File02Icon from '@hugeicons/core-free-icons/File02Icon'
import { docsPages } from '@pages/features/help/catalogue/docs-catalogue'
import type { DocsPageRecord } from '@pages/features/help/catalogue/docs-page'
import { docsPath } from '@pages/features/help/catalogue/docs-path'
import { formatDocsSlugSegment, getDocsSection } from '@pages/features/help/catalogue/docs-sections'
import { getDocsFolderIcon, getDocsSectionIcon } from '@pages/features/help/docs-icons'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import type { Translate } from '@pages/foundation/texts/text-keys'
import type { PageTopBarItem } from '@pages/workspace/page-frame/page-top-bar'
import { pages } from '@pages/workspace/pages/page-table'

const pageIcon = <LineIcon icon={File02Icon} />

const asMenu = (below: readonly DocsPageRecord[]) =>
  below.map(({ slug, title }) => ({ title, icon: pageIcon, href: docsPath(slug) }))

/**
 * The slash keeps similar names apart: `guide` takes `guide/start` but not `guides/start`. Pages
 * in deeper folders are included.
 */
const pagesBelow = (folder: string) => docsPages.filter(({ slug }) => slug.startsWith(`${folder}/`))

/** The way to a help page; each step on it is a menu of what lies there. */
export function docsBreadcrumb(slug: string, title: string, t: Translate): PageTopBarItem[] {
  // Without a section there is no chapter step, and the root's menu offers all the pages instead.
  const section = getDocsSection(slug)
  const parts = slug.split('/')
  const root = {
    title: t(pages.docs.title),
    icon: <LineIcon icon={pages.docs.icon} />,
    href: pages.docs.path,
    children: section ? undefined : asMenu(docsPages),
  }
  const chapter = section && {
    title: section.title,
    icon: <LineIcon icon={getDocsSectionIcon(section.slug)} />,
    children: asMenu(pagesBelow(section.slug)),
  }
  // The first part is the chapter and the last the page, so `a/b/c` leaves `b`. At index 0 the
  // slice takes two parts, which gives the folder's full path `a/b`. A slug of two parts has no
  // folders.
  const folders = parts.slice(1, -1).map((part, at) => ({
    title: formatDocsSlugSegment(part),
    icon: <LineIcon icon={getDocsFolderIcon(part)} />,
    children: asMenu(pagesBelow(parts.slice(0, at + 2).join('/'))),
  }))
  return [root, ...(chapter ? [chapter] : []), ...folders, { title, icon: pageIcon }]
}
