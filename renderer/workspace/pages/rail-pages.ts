import type { Translate } from '@pages/foundation/texts/text-keys'
import { filterByEnabledModules } from '@shared/preferences/feature-modules'
import { isPageId } from '@shared/preferences/main-navigation-preferences'
import { pageList } from './page-table'

/** The pages that the stored navigation knows by id, without those of modules that are off. */
export const projectNavigationItems = (flags: unknown, t: Translate) =>
  filterByEnabledModules(pageList, flags).flatMap(({ id, path, title, icon }) =>
    path && isPageId(id)
      ? [{ id, url: path, title: t(title), icon, dataTutorial: `${id}-nav` }]
      : [],
  )
