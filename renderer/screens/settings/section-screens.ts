import { onDemand } from '@pages/foundation/kit/on-demand'
import type { SettingsSectionId } from '@pages/workspace/pages/settings-sections'
import type { ComponentType } from 'react'

/** The screen of each section, in alphabetical order; it loads when the section is first opened. */
export const sectionScreens: Readonly<Record<SettingsSectionId, ComponentType>> = {
  'backups-sync': onDemand(
    () => import('./backups/backups-sync-section'),
    module => module.BackupsSyncSection,
  ),
  changelog: onDemand(
    () => import('./changelog/changelog-section'),
    module => module.ChangelogSection,
  ),
  dictionary: onDemand(
    () => import('./dictionary/custom-dictionary-section'),
    module => module.CustomDictionarySection,
  ),
  studio: onDemand(
    () => import('./appearance/appearance-settings-section'),
    module => module.AppearanceSettingsSection,
  ),
  tags: onDemand(
    () => import('./tags/tags-settings-section'),
    module => module.TagsSettingsSection,
  ),
  updates: onDemand(
    () => import('./updates/updates-section'),
    module => module.UpdatesSection,
  ),
}
