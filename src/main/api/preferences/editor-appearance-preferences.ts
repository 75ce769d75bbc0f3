/*
 * Stores how the editor looks, one row for each project and scope, and turns rows into preferences
 * and back. Most fields pass through a shared list of columns; the two fonts are handled here,
 * because mode and family share one column. Reading fills in defaults for a scope without a row
 * and writes nothing, so a row first appears with the first change.
 */
import { getDb, inTransaction } from '@main/db/database'
import { now } from '@shared/db/columns'
import { editorAppearancePreferencesTable } from '@shared/db/schemas/editor-preferences'
import { appearancePreferenceFields } from '@shared/preferences/editor-appearance-fields'
import {
  defaultEditorAppearancePreferences,
  defaultEditorAppearanceValues,
  EDITOR_APPEARANCE_SCOPES,
  type EditorAppearancePreferences,
  type EditorAppearanceScope,
  type EditorAppearanceValues,
} from '@shared/preferences/editor-view-preferences'
import { fromColumns, toColumns } from '@shared/preferences/preference-fields'
import { and, eq } from 'drizzle-orm'
import { touchProjectInDatabase } from '../project-activity/touch-project'

const CUSTOM_FONT_PREFIX = 'custom|'

/** One column holds the kind of font and, for a font of the writer's choice, its family. */
const toFontColumn = (mode: string | undefined, family: string | null | undefined) =>
  mode === 'custom' ? CUSTOM_FONT_PREFIX + (family ?? '') : mode

/**
 * Undoes toFontColumn: `custom|My Font` gives the mode `custom` and the family `My Font`. A prefix
 * with nothing after it counts as no choice and reads as `default`, as does a stored value that is
 * not known here.
 */
function readFontColumn(stored: string) {
  const family = stored.startsWith(CUSTOM_FONT_PREFIX) && stored.slice(CUSTOM_FONT_PREFIX.length)
  if (family) return { mode: 'custom', family } as const
  return {
    mode: stored === 'serif' || stored === 'mono' ? stored : 'default',
    family: null,
  } as const
}

type Row = typeof editorAppearancePreferencesTable.$inferSelect

function toPreferences(row: Row): EditorAppearancePreferences {
  const font = readFontColumn(row.font_mode)
  const titleFont = readFontColumn(row.title_font_mode)
  return {
    ...fromColumns(appearancePreferenceFields, row),
    projectId: row.project_id,
    scope: row.scope,
    fontMode: font.mode,
    customFontFamily: font.family,
    titleFontMode: titleFont.mode,
    customTitleFontFamily: titleFont.family,
  }
}

export type EditorAppearanceByScope = Readonly<
  Record<EditorAppearanceScope, EditorAppearancePreferences>
>

export function getEditorAppearancePreferences(projectId: number): EditorAppearanceByScope {
  const rows = getDb()
    .select()
    .from(editorAppearancePreferencesTable)
    .where(eq(editorAppearancePreferencesTable.project_id, projectId))
    .all()
  const ofScope = (scope: EditorAppearanceScope) => {
    const row = rows.find(candidate => candidate.scope === scope)
    return row ? toPreferences(row) : defaultEditorAppearancePreferences(projectId, scope)
  }
  return { segment: ofScope('segment'), concept: ofScope('concept') }
}

/**
 * Only the fields to be changed need to be present, but project and scope are required, as they
 * pick the row.
 */
export type EditorAppearanceChange = Partial<EditorAppearanceValues> & {
  readonly projectId: number
  readonly scope: EditorAppearanceScope
}

export function upsertEditorAppearancePreferences(
  change: EditorAppearanceChange,
): EditorAppearancePreferences {
  const { projectId: project_id, scope } = change
  if (!EDITOR_APPEARANCE_SCOPES.includes(scope)) {
    throw new Error(`Invalid editor appearance scope: ${scope}`)
  }
  // A font mode that is absent stays undefined, and Drizzle leaves undefined columns out of an
  // update, so the stored font is kept. The family is looked at only when the mode is `custom`.
  const columns = {
    ...toColumns(appearancePreferenceFields, change),
    font_mode: toFontColumn(change.fontMode, change.customFontFamily),
    title_font_mode: toFontColumn(change.titleFontMode, change.customTitleFontFamily),
  }
  // Depends on the scope, so it is supplied on insert. It stands before the columns, where a value
  // from the change replaces it, and is missing from the update, which would otherwise reset the
  // writer's alignment.
  const { titleTextAlignPreset: title_text_align_preset } = defaultEditorAppearanceValues(scope)
  return inTransaction(transaction => {
    transaction
      .insert(editorAppearancePreferencesTable)
      .values({ project_id, scope, title_text_align_preset, ...columns })
      .onConflictDoUpdate({
        target: [
          editorAppearancePreferencesTable.project_id,
          editorAppearancePreferencesTable.scope,
        ],
        set: { ...columns, updated_at: now },
      })
      .run()
    // Uses the same transaction, so the preferences and the mark on the project are kept or undone
    // together.
    touchProjectInDatabase(project_id, transaction)
    const row = transaction
      .select()
      .from(editorAppearancePreferencesTable)
      .where(
        and(
          eq(editorAppearancePreferencesTable.project_id, project_id),
          eq(editorAppearancePreferencesTable.scope, scope),
        ),
      )
      .get()
    // The row was written just above in this transaction, so it is there. Reading it back also
    // returns the columns that the change did not mention.
    return toPreferences(row!)
  })
}
