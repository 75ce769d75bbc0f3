import { buildSidebarData } from '@pages/foundation/navigation/settings-sections'
import type { TextKey } from '@pages/foundation/texts/text-keys'
import { translate } from '@pages/foundation/texts/translate'

const FIXED_TITLES = {
  '/': 'common.dashboard',
  '/dashboard': 'common.dashboard',
  '/overview': 'common.allProjects',
  '/gallery': 'common.gallery',
  '/chronology': 'common.chronology',
  '/map': 'common.shared.cartography',
  '/kanban': 'common.shared.kanban',
  '/outline': 'common.outline',
  '/new-page': 'navigation.newPage',
} as const satisfies Readonly<Record<string, TextKey>>

/** Until its document has loaded, a tab is named after the kind of page it shows. */
const ENTITY_TITLES = [
  [/^\/segments\/\d+$/, 'common.segment'],
  [/^\/concepts\/\d+$/, 'common.concept'],
  [/^\/folders\/\d+$/, 'common.shared.folder'],
] as const satisfies readonly (readonly [RegExp, TextKey])[]

/** The title of a settings, help or other page that always has the same one. */
export function fixedRouteTitle(url: string): string | null {
  if (!url) return translate('navigation.newPage')
  if (url.startsWith('/settings')) return settingsTitle(url.split('/')[2])
  if (url.startsWith('/docs')) return translate('navigation.docsTab')
  return url in FIXED_TITLES ? translate(FIXED_TITLES[url as keyof typeof FIXED_TITLES]) : null
}

const settingsTitle = (sectionId: string | undefined) =>
  buildSidebarData(translate)
    .sectionGroups.flatMap(({ sections }) => sections)
    .find(({ id }) => id === sectionId)?.label ?? translate('common.settings')

export function tabTitleForRoute(url: string): string {
  const entityTitle = ENTITY_TITLES.find(([pattern]) => pattern.test(url))?.[1]
  return fixedRouteTitle(url) ?? translate(entityTitle ?? 'navigation.page')
}
