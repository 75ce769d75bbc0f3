/*
 * Gathers what can be called by name into one list: sync commands first, then the pages that have
 * keywords, with the calendar editor among them while a project is open. Pages and calendar pass
 * through the filter for enabled modules, the sync commands do not. The hook builds the list again
 * only when one of its sources changes, and a separate function narrows it to what is typed.
 */
import Calendar03Icon from '@hugeicons/core-free-icons/Calendar03Icon'
import { HugeiconsIcon, type IconSvgElement } from '@hugeicons/react'
import { useProjects } from '@pages/foundation/data/projects/projects'
import { timeSystemEditorOpenAtom } from '@pages/foundation/preferences/interface-preferences'
import { useTranslation } from '@pages/foundation/texts/translate'
import { type FeatureModuleId, filterByEnabledModules } from '@shared/preferences/feature-modules'
import { findNames } from '@shared/search/find-names'
import { useSetAtom } from 'jotai'
import { type ReactNode, useMemo } from 'react'
import { useOpenProjectId } from '../open-project'
import { pageList } from '../pages/page-table'
import { useSyncCommands } from './sync-commands'

export type PageCommand = {
  readonly id: string
  readonly label: string
  /** Further search words: English, in lower case. */
  readonly keywords: readonly string[]
  readonly icon: ReactNode
  /** The page that it opens, unless it does something else. */
  readonly to?: string
  /**
   * Run for a command that has no page to open, such as the calendar editor.
   */
  readonly action?: () => void
  readonly moduleId?: FeatureModuleId
}

const drawIcon = (icon: IconSvgElement) => (
  <HugeiconsIcon icon={icon} size={16} strokeWidth={1.5} aria-hidden="true" />
)

/** The places and actions that can be called by name, without those of modules that are off. */
export function usePageCommands(): readonly PageCommand[] {
  const { t } = useTranslation()
  const projectId = useOpenProjectId()
  const { data } = useProjects(projectId)
  // Undefined until the project's data is there.
  const flags = data?.projects.feature_flags
  const setCalendarOpen = useSetAtom(timeSystemEditorOpenAtom)
  const syncCommands = useSyncCommands()
  return useMemo(() => {
    const commands: PageCommand[] = pageList.flatMap(
      ({ id, path, title, icon, keywords, moduleId }) => {
        // A page without keywords gives an empty list, which flatMap drops, so it cannot be called
        // by name.
        return keywords
          ? [{ id, label: t(title), keywords, icon: drawIcon(icon), to: path, moduleId }]
          : []
      },
    )
    // Taken before anything is inserted, so the calendar lands directly in front of the settings.
    // The page table must hold a page with this id and with keywords: for -1, splice would count
    // from the end of the list.
    const beforeSettings = commands.findIndex(command => command.id === 'settings')
    // Without a book there is no calendar: the editor would open with the next book.
    if (projectId !== null) {
      // Inserted before the filter runs, so that its module decides about it as about a page.
      commands.splice(beforeSettings, 0, {
        id: 'time-system',
        label: t('common.shared.calendarSystem'),
        keywords: ['calendar system', 'calendar', 'time'],
        icon: drawIcon(Calendar03Icon),
        action: () => setCalendarOpen(true),
        moduleId: 'timeline',
      })
    }
    // Sync commands bring the bare icon data, which becomes an element here as for the pages.
    const actions = syncCommands.map(command => ({ ...command, icon: drawIcon(command.icon) }))
    return [...actions, ...filterByEnabledModules(commands, flags)]
  }, [t, syncCommands, flags, projectId, setCalendarOpen])
}

/**
 * Searches the translated label together with the English keywords, so a command is found by
 * either in any language of the interface.
 */
export const findPageCommands = (commands: readonly PageCommand[], typed: string) =>
  findNames(commands, ({ label, keywords }) => [label, ...keywords], typed).shown
