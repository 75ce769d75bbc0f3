import BlackHoleIcon from '@hugeicons/core-free-icons/BlackHoleIcon'
import Book02Icon from '@hugeicons/core-free-icons/Book02Icon'
import Books01Icon from '@hugeicons/core-free-icons/Books01Icon'
import CubeIcon from '@hugeicons/core-free-icons/CubeIcon'
import DrawingCompassIcon from '@hugeicons/core-free-icons/DrawingCompassIcon'
import File02Icon from '@hugeicons/core-free-icons/File02Icon'
import FolderOpenIcon from '@hugeicons/core-free-icons/FolderOpenIcon'
import GlobeIcon from '@hugeicons/core-free-icons/GlobeIcon'
import HelpCircleIcon from '@hugeicons/core-free-icons/HelpCircleIcon'
import ImagesIcon from '@hugeicons/core-free-icons/ImagesIcon'
import KanbanIcon from '@hugeicons/core-free-icons/KanbanIcon'
import Settings01Icon from '@hugeicons/core-free-icons/Settings01Icon'
import ShapeCollectionIcon from '@hugeicons/core-free-icons/ShapeCollectionIcon'
import type { Page } from './page'

/**
 * Every page of the main window; the palette offers them in this order. Routes, tabs, rail and palette
 * are derived from this table. Each row needs its screen in `shell/routes/page-screens.tsx`.
 */
export const pages = {
  dashboard: {
    path: '/dashboard',
    title: 'common.dashboard',
    icon: GlobeIcon,
    skeleton: 'dashboard',
    keywords: ['dashboard', 'home', 'stats'],
  },
  gallery: {
    path: '/gallery',
    title: 'common.gallery',
    icon: ImagesIcon,
    skeleton: 'gallery',
    keywords: ['gallery', 'images', 'media'],
  },
  chronology: {
    path: '/chronology',
    title: 'common.chronology',
    icon: BlackHoleIcon,
    skeleton: 'timeline',
    keywords: ['chronology', 'timeline', 'dates', 'calendar'],
    moduleId: 'timeline',
  },
  kanban: {
    path: '/kanban',
    title: 'common.shared.kanban',
    icon: KanbanIcon,
    skeleton: 'board',
    keywords: ['kanban', 'board', 'tasks'],
    moduleId: 'kanban',
  },
  outline: {
    path: '/outline',
    title: 'common.outline',
    icon: ShapeCollectionIcon,
    skeleton: 'outline',
  },
  overview: {
    path: '/overview',
    title: 'common.allProjects',
    icon: Books01Icon,
    skeleton: 'library',
    keywords: ['overview', 'summary'],
  },
  map: {
    path: '/map',
    title: 'common.shared.cartography',
    icon: DrawingCompassIcon,
    skeleton: 'map',
    keywords: ['map', 'mindmap', 'graph'],
    moduleId: 'map',
  },
  settings: {
    path: '/settings',
    hasSubpages: true,
    needsNoProject: true,
    title: 'common.settings',
    icon: Settings01Icon,
    skeleton: 'settings',
    keywords: ['settings', 'preferences', 'config'],
  },
  docs: {
    path: '/docs',
    hasSubpages: true,
    needsNoProject: true,
    title: 'navigation.docsTab',
    icon: HelpCircleIcon,
    skeleton: 'text',
  },
  newPage: { path: '/new-page', title: 'navigation.newPage', icon: File02Icon, skeleton: 'search' },
  segment: { entity: 'segment', title: 'common.segment', icon: File02Icon, skeleton: 'editor' },
  concept: { entity: 'concept', title: 'common.concept', icon: CubeIcon, skeleton: 'editor' },
  folder: {
    entity: 'folder',
    title: 'common.shared.folder',
    icon: FolderOpenIcon,
    skeleton: 'folder',
  },
  manuscript: {
    entity: 'manuscript',
    title: 'manuscript.panel.label',
    icon: Book02Icon,
    skeleton: 'editor',
    moduleId: 'manuscript',
  },
} as const satisfies Readonly<Record<string, Page>>

export type PageId = keyof typeof pages

export const pageList = Object.entries(pages).map(([id, page]: [string, Page]) => ({
  ...page,
  id: id as PageId,
}))
