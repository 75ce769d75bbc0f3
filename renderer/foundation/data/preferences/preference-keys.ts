/*
 * Spells the cache keys of preferences, so that a hook that reads a setting and one that writes it
 * meet at the same entry.
 */
import { type Id, keysUnder } from '../keys-under'

/**
 * Property and root can differ: `pinCandidates` is cached under
 * 'mainNavigationShortcutCandidates', `projectServices` under 'projectServicePreferences'.
 */
export const preferenceKeys = {
  editorViewPreferences: keysUnder<[projectId: Id]>('editorViewPreferences'),
  editorAppearancePreferences: keysUnder<[projectId: Id]>('editorAppearancePreferences'),
  sidebarTagDisplayPreferences: keysUnder<[projectId: Id, scope: string]>(
    'sidebarTagDisplayPreferences',
  ),
  mainNavigationPreferences: keysUnder<[projectId: Id]>('mainNavigationPreferences'),
  pinCandidates: keysUnder<[projectId: Id]>('mainNavigationShortcutCandidates'),
  shortcutPreferences: keysUnder('shortcutPreferences'),
  projectServices: keysUnder<[projectId: Id]>('projectServicePreferences'),
  customFonts: keysUnder('customFonts'),
  customThemes: keysUnder('customThemes'),
}
