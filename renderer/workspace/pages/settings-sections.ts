import Asteroid02Icon from '@hugeicons/core-free-icons/Asteroid02Icon'
import BookBookmark02Icon from '@hugeicons/core-free-icons/BookBookmark02Icon'
import DataRecoveryIcon from '@hugeicons/core-free-icons/DataRecoveryIcon'
import NewspaperIcon from '@hugeicons/core-free-icons/NewspaperIcon'
import PaintbrushVerticalIcon from '@hugeicons/core-free-icons/PaintbrushVerticalIcon'
import Tag01Icon from '@hugeicons/core-free-icons/Tag01Icon'
import type { IconSvgElement } from '@hugeicons/react'
import type { PlainTextKey } from '@pages/foundation/texts/text-keys'
import { pages } from './page-table'

export type SettingsSection = {
  /** Also the end of the section's path. */
  readonly id: string
  readonly group: 'workspace' | 'content' | 'data' | 'troubleshooting' | 'support'
  readonly label: PlainTextKey
  readonly icon: IconSvgElement
  readonly badge?: PlainTextKey
  /** Branches of the interface texts in which the settings search looks for the section. */
  readonly searchKeys: readonly string[]
}

/**
 * Every section of the settings, in the order in which its group lists it. Each row needs its screen in
 * `screens/settings/section-screens.ts`.
 */
export const settingsSections = [
  {
    id: 'studio',
    group: 'workspace',
    label: 'common.shared.appearance',
    icon: PaintbrushVerticalIcon,
    searchKeys: ['workspace'],
  },
  {
    id: 'dictionary',
    group: 'workspace',
    label: 'common.shared.dictionary',
    icon: BookBookmark02Icon,
    searchKeys: ['dictionary'],
  },
  { id: 'tags', group: 'content', label: 'common.tags', icon: Tag01Icon, searchKeys: ['tags'] },
  {
    id: 'updates',
    group: 'data',
    label: 'settings.sections.updates',
    icon: Asteroid02Icon,
    searchKeys: [
      'updates.checkForUpdates',
      'updates.state',
      'updates.download',
      'updates.notification',
    ],
  },
  {
    id: 'backups-sync',
    group: 'data',
    label: 'settings.sections.backupsSync',
    icon: DataRecoveryIcon,
    searchKeys: ['updates.backups', 'readableBackups', 'workspaceLocation'],
  },
  {
    id: 'changelog',
    group: 'support',
    label: 'common.shared.changelog',
    icon: NewspaperIcon,
    badge: 'common.new',
    searchKeys: ['changelog'],
  },
] as const satisfies readonly SettingsSection[]

export type SettingsSectionId = (typeof settingsSections)[number]['id']

export const settingsPath = (section: SettingsSectionId) => `${pages.settings.path}/${section}`
