import Books01Icon from '@hugeicons/core-free-icons/Books01Icon'
import GlobeIcon from '@hugeicons/core-free-icons/GlobeIcon'
import Settings01Icon from '@hugeicons/core-free-icons/Settings01Icon'
import { HugeiconsIcon, type IconSvgElement } from '@hugeicons/react'
import { useProjects } from '@pages/foundation/data/projects/projects'
import type { PlainTextKey } from '@pages/foundation/texts/text-keys'
import { useTranslation } from '@pages/foundation/texts/translate'
import { type FeatureModuleId, filterByEnabledModules } from '@shared/preferences/feature-modules'
import { type ReactNode, useMemo } from 'react'
import { useOpenProjectId } from '../open-project'

export type PageCommand = {
  readonly id: string
  readonly label: string
  /** More words by which a writer may look for it: English, in small letters. */
  readonly keywords: readonly string[]
  readonly icon: ReactNode
  /** The page that it opens, unless it does something else. */
  readonly to?: string
  readonly action?: () => void
  readonly moduleId?: FeatureModuleId
}

type PageToOpen = Omit<PageCommand, 'label' | 'icon' | 'action'> & {
  readonly label: PlainTextKey
  readonly icon: IconSvgElement
}

const pages: readonly PageToOpen[] = [
  {
    id: 'dashboard',
    label: 'common.dashboard',
    keywords: ['dashboard', 'home', 'stats'],
    icon: GlobeIcon,
    to: '/dashboard',
  },
  {
    id: 'overview',
    label: 'common.allProjects',
    keywords: ['overview', 'summary'],
    icon: Books01Icon,
    to: '/overview',
  },
  {
    id: 'settings',
    label: 'common.settings',
    keywords: ['settings', 'preferences', 'config'],
    icon: Settings01Icon,
    to: '/settings',
  },
]

/** The places and actions that can be called by name, without those of modules that are off. */
export function usePageCommands(): readonly PageCommand[] {
  const { t } = useTranslation()
  const { data } = useProjects(useOpenProjectId())
  const flags = data?.projects.feature_flags
  return useMemo(() => {
    const commands = pages.map(page => ({
      ...page,
      label: t(page.label),
      icon: <HugeiconsIcon icon={page.icon} size={16} strokeWidth={1.5} aria-hidden="true" />,
    }))
    return filterByEnabledModules(commands, flags)
  }, [t, flags])
}

export function filterPageCommands(commands: readonly PageCommand[], filter: string) {
  const wanted = filter.toLowerCase()
  return commands.filter(({ label, keywords }) =>
    [label, ...keywords].join(' ').toLowerCase().includes(wanted),
  )
}
