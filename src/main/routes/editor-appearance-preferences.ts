/*
 * Routes reads and saves of editor appearance preferences. The type argument of the shared change
 * schema exists at compile time alone, so any run-time check has to come from projectChangeSchema
 * itself.
 */
import {
  type EditorAppearanceChange,
  getEditorAppearancePreferences,
  upsertEditorAppearancePreferences,
} from '@main/api/preferences/editor-appearance-preferences'
import { checked } from '@main/ipc/handler-table'
import { z } from 'zod'
import { projectChangeSchema } from './preference-arguments'

export const editorAppearancePreferencesIpcHandlers = {
  getEditorAppearancePreferences: checked([z.int()], getEditorAppearancePreferences),
  upsertEditorAppearancePreferences: checked(
    [projectChangeSchema<EditorAppearanceChange>()],
    upsertEditorAppearancePreferences,
  ),
}
