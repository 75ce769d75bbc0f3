import type { SettingsGroup } from '@pages/workspace/settings/settings-groups'
import { createContext } from 'react'

/** Where in the settings a page stands; nothing outside of them. */
export const SettingsSectionContext = createContext<{
  readonly section: string
  readonly group: SettingsGroup
} | null>(null)
