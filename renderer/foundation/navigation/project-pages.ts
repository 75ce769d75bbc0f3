/*
 * Holds the table of a project's pages and turns it into navigation items for one project. Titles
 * are stored as text keys and translated on each call, then the pages of modules that the
 * project's flags switch off are filtered out. Pages without a `moduleId`, such as the outline,
 * belong to no module.
 */
import BlackHoleIcon from '@hugeicons/core-free-icons/BlackHoleIcon'
import DrawingCompassIcon from '@hugeicons/core-free-icons/DrawingCompassIcon'
import GlobeIcon from '@hugeicons/core-free-icons/GlobeIcon'
import ImagesIcon from '@hugeicons/core-free-icons/ImagesIcon'
import KanbanIcon from '@hugeicons/core-free-icons/KanbanIcon'
import ShapeCollectionIcon from '@hugeicons/core-free-icons/ShapeCollectionIcon'
import type { IconSvgElement } from '@hugeicons/react'
import { type FeatureModuleId, filterByEnabledModules } from '@shared/preferences/feature-modules'
import type { PlainTextKey, Translate } from '../texts/text-keys'

type ProjectPage = {
  readonly id: string
  readonly title: PlainTextKey
  readonly url: string
  readonly icon: IconSvgElement
  /** Where the guided tour finds the page's button. */
  readonly dataTutorial: string
  /** The page belongs to a module that a project can switch off. */
  readonly moduleId?: FeatureModuleId
}

/**
 * The order here is the order of the result. A page's id and its module's id may differ: the
 * chronology page hangs on the `timeline` flag.
 */
const projectPages = [
  {
    id: 'dashboard',
    title: 'common.dashboard',
    url: '/dashboard',
    icon: GlobeIcon,
    dataTutorial: 'dashboard-nav',
  },
  {
    id: 'outline',
    title: 'common.outline',
    url: '/outline',
    icon: ShapeCollectionIcon,
    dataTutorial: 'outline-nav',
  },
  {
    id: 'gallery',
    title: 'common.gallery',
    url: '/gallery',
    icon: ImagesIcon,
    dataTutorial: 'gallery-nav',
  },
  {
    id: 'chronology',
    title: 'common.chronology',
    url: '/chronology',
    icon: BlackHoleIcon,
    dataTutorial: 'chronology-nav',
    moduleId: 'timeline',
  },
  {
    id: 'map',
    title: 'common.shared.cartography',
    url: '/map',
    icon: DrawingCompassIcon,
    dataTutorial: 'map-nav',
    moduleId: 'map',
  },
  {
    id: 'kanban',
    title: 'common.shared.kanban',
    url: '/kanban',
    icon: KanbanIcon,
    dataTutorial: 'kanban-nav',
    moduleId: 'kanban',
  },
] as const satisfies readonly ProjectPage[]

/**
 * The same page with its text key replaced by the translated title.
 */
export type ProjectNavigationItem = Omit<ProjectPage, 'title'> & { readonly title: string }

/** The pages that a project offers, without those of modules that are off. */
export function projectNavigationItems(flags: unknown, t: Translate): ProjectNavigationItem[] {
  // Each page is copied, so the shared table keeps its text keys for the next call in another
  // language.
  const items = projectPages.map(page => ({ ...page, title: t(page.title) }))
  return filterByEnabledModules<ProjectNavigationItem>(items, flags)
}
