import { getDb, inTransaction } from '@main/db/database'
import { now } from '@shared/db/columns'
import { editorAppearancePreferencesTable } from '@shared/db/schemas/editor-preferences'
import { editorAppearanceSchema } from '@shared/preferences/editor-appearance'
import {
  defaultEditorAppearancePreferences,
  defaultEditorAppearanceValues,
  EDITOR_APPEARANCE_SCOPES,
  type EditorAppearancePreferences,
  type EditorAppearanceScope,
  type EditorAppearanceValues,
  SEGMENT_CONCEPT_WIDTH_PX_MAX,
} from '@shared/preferences/editor-view-preferences'
import {
  PARAGRAPH_INDENT_EM_DEFAULT,
  PARAGRAPH_INDENT_EM_MIN,
} from '@shared/typography/paragraph-indent-types'
import { and, eq } from 'drizzle-orm'
import { touchProjectInDatabase } from '../project-activity/touch-project'
import { choice, flag, fromColumns, number, toColumns } from './preference-fields'

const FONT_WEIGHTS = [300, 400, 500, 600, 700]

/** A weight that no font has is ignored, not corrected: the writer chose none. */
const fontWeight = (column: string, initial: number) => ({
  column,
  write: (value: unknown) => FONT_WEIGHTS.find(weight => weight === value),
  read: (stored: number) => (FONT_WEIGHTS.includes(stored) ? stored : initial),
})

/** Stored as it comes; whatever an editor can't show reads as left. */
const alignment = <const Words extends readonly [string, ...string[]]>(
  column: string,
  ...words: Words
) => ({ ...choice(column, ...words, 'left'), write: (value: unknown) => String(value) })

type BackgroundField = keyof typeof editorAppearanceSchema.shape

/** The picture behind the text follows the same rules as that of a single document. */
const background = <Value>(column: string, rule: BackgroundField, whenNull: Value) => ({
  column,
  write: (value: unknown) =>
    editorAppearanceSchema.parse({ [rule]: value })[rule] as string | number | null,
  read: (stored: Value | null) => stored ?? whenNull,
})

const fields = {
  widthPx: number('width_px', 640, SEGMENT_CONCEPT_WIDTH_PX_MAX, 896),
  fontSizePx: number('font_size_px', 8, 100, 16),
  titleSizePx: number('title_size_px', 12, 100, 36),
  fontWeight: fontWeight('font_weight', 400),
  titleFontWeight: fontWeight('title_font_weight', 600),
  paragraphSpacingPx: number('paragraph_spacing_px', 0, 48, 18),
  titleSpacingPx: number('title_spacing_px', 0, 48, 18),
  lineHeight: number('line_height', 1, 3, 1.6),
  textAlignPreset: alignment('text_align_preset', 'center', 'justify'),
  titleTextAlignPreset: alignment('title_text_align_preset', 'center', 'right'),
  hyphenation: flag('hyphenation'),
  paragraphIndent: choice('paragraph_indent', 'book', 'all', 'none'),
  paragraphIndentEm: number(
    'paragraph_indent_em',
    PARAGRAPH_INDENT_EM_MIN,
    4,
    PARAGRAPH_INDENT_EM_DEFAULT,
  ),
  backgroundImageId: background<number | null>(
    'background_image_id',
    'editor_background_image_id',
    null,
  ),
  backgroundImageOpacity: background(
    'background_image_opacity',
    'editor_background_image_opacity',
    0.25,
  ),
  backgroundImageSize: background<EditorAppearanceValues['backgroundImageSize']>(
    'background_image_size',
    'editor_background_image_size',
    'cover',
  ),
  backgroundImagePositionX: background(
    'background_image_position_x',
    'editor_background_image_position_x',
    50,
  ),
  backgroundImagePositionY: background(
    'background_image_position_y',
    'editor_background_image_position_y',
    50,
  ),
  backgroundImageBlur: background('background_image_blur', 'editor_background_image_blur', 0),
  backgroundImageZoom: background('background_image_zoom', 'editor_background_image_zoom', 1),
}

const CUSTOM_FONT_PREFIX = 'custom|'

/** One column holds the kind of font and, for a font of the writer's choice, its family. */
const toFontColumn = (mode: string | undefined, family: string | null | undefined) =>
  mode === 'custom' ? CUSTOM_FONT_PREFIX + (family ?? '') : mode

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
    ...fromColumns(fields, row),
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
  const columns = {
    ...toColumns(fields, change),
    font_mode: toFontColumn(change.fontMode, change.customFontFamily),
    title_font_mode: toFontColumn(change.titleFontMode, change.customTitleFontFamily),
  }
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
    return toPreferences(row!)
  })
}
