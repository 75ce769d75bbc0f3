/*
 * Routes reads and saves of editor view preferences; a read takes an integer id, and a save takes
 * a change typed as EditorViewChange.
 */
import {
  type EditorViewChange,
  getEditorViewPreferences,
  upsertEditorViewPreferences,
} from '@main/api/preferences/editor-view-preferences'
import { checked } from '@main/ipc/handler-table'
import { z } from 'zod'
import { projectChangeSchema } from './preference-arguments'

export const editorViewPreferencesIpcHandlers = {
  getEditorViewPreferences: checked([z.int()], getEditorViewPreferences),
  upsertEditorViewPreferences: checked(
    [projectChangeSchema<EditorViewChange>()],
    upsertEditorViewPreferences,
  ),
}
