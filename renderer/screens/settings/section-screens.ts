import { onDemand } from '@pages/foundation/kit/loading/on-demand'
import type { SettingsSectionId } from '@pages/workspace/settings/settings-sections'
import type { ComponentType } from 'react'

/** The screen of each section, in alphabetical order; it loads when the section is first opened. */
export const sectionScreens: Readonly<Record<SettingsSectionId, ComponentType>> = {
  'backups-sync': onDemand(
    () => import('./backups/backups-sync-section'),
    module => module.BackupsSyncSection,
  ),
  blocks: onDemand(
    () => import('./blocks/blocks-settings-section'),
    module => module.BlocksSettingsSection,
  ),
  changelog: onDemand(
    () => import('./changelog/changelog-section'),
    module => module.ChangelogSection,
  ),
  commands: onDemand(
    () => import('./commands/commands-shortcuts-section'),
    module => module.CommandsShortcutsSection,
  ),
  debug: onDemand(
    () => import('./debug/debug-console-section'),
    module => module.DebugConsoleSection,
  ),
  dictionary: onDemand(
    () => import('./dictionary/custom-dictionary-section'),
    module => module.CustomDictionarySection,
  ),
  'editor-appearance': onDemand(
    () => import('./editor-appearance/editor-appearance-section'),
    module => module.SegmentAppearanceSection,
  ),
  'editor-appearance-concept': onDemand(
    () => import('./editor-appearance/editor-appearance-section'),
    module => module.ConceptAppearanceSection,
  ),
  'external-links': onDemand(
    () => import('./external-links/external-links-section'),
    module => module.ExternalLinksSection,
  ),
  help: onDemand(
    () => import('./support/help-settings-section'),
    module => module.HelpSettingsSection,
  ),
  import: onDemand(
    () => import('./import/import-settings-section'),
    module => module.ImportSettingsSection,
  ),
  language: onDemand(
    () => import('./language/language-settings-section'),
    module => module.LanguageSettingsSection,
  ),
  licenses: onDemand(
    () => import('./licenses/licenses-settings'),
    module => module.LicensesSettings,
  ),
  modules: onDemand(
    () => import('./modules/modules-section'),
    module => module.ModulesSection,
  ),
  profile: onDemand(
    () => import('./profile/profile-settings'),
    module => module.ProfileSettings,
  ),
  studio: onDemand(
    () => import('./appearance/appearance-settings-section'),
    module => module.AppearanceSettingsSection,
  ),
  'support-larkspine': onDemand(
    () => import('./support/support-settings-section'),
    module => module.SupportSettingsSection,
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
