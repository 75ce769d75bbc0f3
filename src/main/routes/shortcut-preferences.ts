/*
 * Serves reading and updating the shortcut preferences; `isRecord` is the only check on an update,
 * so its single keys and values are left to `updateShortcutPreferences`.
 */
import {
  getShortcutPreferences,
  type ShortcutOverrides,
  updateShortcutPreferences,
} from '@main/api/preferences/shortcut-preferences'
import { checked } from '@main/ipc/handler-table'
import { isRecord } from '@shared/utils/is-record'
import { z } from 'zod'

export const shortcutPreferencesIpcHandlers = {
  getShortcutPreferences,
  updateShortcutPreferences: checked(
    [z.custom<ShortcutOverrides>(isRecord)],
    updateShortcutPreferences,
  ),
}
