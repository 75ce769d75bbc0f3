import { helpTitles } from 'virtual:help-titles'
import { translate } from '@pages/foundation/texts/translate'
import { pageAt } from '../pages/page-at'
import { pages } from '../pages/page-table'
import { settingsSections } from '../settings/settings-sections'

/** The title of a page that always has the same one; null for the page of an entity. */
export function fixedRouteTitle(url: string): string | null {
  if (!url) return translate(pages.newPage.title)
  const found = pageAt(url === '/' ? pages.dashboard.path : url)
  if (!found || found.page.entity) return null
  const { page, parameter } = found
  const helpTitle = page.id === 'docs' && helpTitles[parameter || 'introduction']
  if (helpTitle) return helpTitle
  const section = page.id === 'settings' && settingsSections.find(({ id }) => id === parameter)
  return translate(section ? section.label : page.title)
}

/** Until its entity has loaded, a tab is named after the kind of page it shows. */
export const tabTitleForRoute = (url: string) =>
  fixedRouteTitle(url) ?? translate(pageAt(url)?.page.title ?? 'navigation.page')
