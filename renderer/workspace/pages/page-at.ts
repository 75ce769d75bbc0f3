import { parseEntityPath } from '@shared/content/entity-path'
import type { Page } from './page'
import { pageList } from './page-table'

/** The page that a path names, with its parameter: an entity's id, a subpage, or ''. */
export function pageAt(path: string) {
  for (const page of pageList) {
    const parameter = parameterOf(page, path)
    if (parameter !== null) return { page, parameter }
  }
  return null
}

function parameterOf(page: Page, path: string): string | null {
  if (page.entity) {
    const entity = parseEntityPath(path)
    return entity?.type === page.entity ? String(entity.id) : null
  }
  if (path === page.path) return ''
  const isBelow = page.hasSubpages && path.startsWith(`${page.path}/`)
  return isBelow ? path.slice(page.path.length + 1) : null
}
