import type { useSidebarData } from '@pages/foundation/navigation/settings-sections'
import { createContext } from 'react'

export type SettingsGroup = ReturnType<typeof useSidebarData>['sectionGroups'][number]

/** Where in the settings a page stands; nothing outside of them. */
export const SettingsSectionContext = createContext<{
  readonly section: string
  readonly group: SettingsGroup
} | null>(null)
