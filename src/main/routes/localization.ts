/*
 * Answers requests about the app's language: the preferred locale, the community languages that
 * are installed or available, and the texts used by the interface and the failed-save dialog.
 * Malformed arguments are replaced by a fallback value instead of being refused.
 */
import { checked } from '@main/ipc/handler-table'
import {
  getInstalledCommunityLanguageResources,
  listInstalledCommunityLanguages,
  removeCommunityLanguage,
} from '@main/language-packs/installed-languages'
import { setInterfaceLanguage } from '@main/language-packs/interface-texts'
import { getPreferredAppLocale } from '@main/language-packs/preferred-locale'
import {
  installCommunityLanguage,
  listAvailableCommunityLanguages,
} from '@main/language-packs/published-languages'
import { closeGuardCopySchema, setFailedSaveDialogCopy } from '@main/windows/close-guard-copy'
import { z } from 'zod'

/** A bad locale returns the same as an unknown one; nothing is thrown. */
const localeSchema = z.string().catch('')

/**
 * Refreshing a language runs the same function as installing it, so a change to
 * `installCommunityLanguage` affects both. Dialog copy that does not fit its schema reaches
 * `setFailedSaveDialogCopy` as null, just like a null sent on purpose.
 */
export const localizationIpcHandlers = {
  getPreferredAppLocale,
  listInstalledCommunityLanguages,
  listAvailableCommunityLanguages,
  installCommunityLanguage: checked([localeSchema], installCommunityLanguage),
  refreshCommunityLanguage: checked([localeSchema], installCommunityLanguage),
  removeCommunityLanguage: checked([localeSchema], removeCommunityLanguage),
  getInstalledCommunityLanguageResources: checked(
    [localeSchema],
    getInstalledCommunityLanguageResources,
  ),
  setInterfaceLanguage: checked([localeSchema], setInterfaceLanguage),
  setFailedSaveDialogCopy: checked(
    [closeGuardCopySchema.nullable().catch(null)],
    setFailedSaveDialogCopy,
  ),
}
