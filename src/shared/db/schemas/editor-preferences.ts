/*
 * Holds the editor and sidebar preferences of a project. Uniqueness on the project, joined by the
 * scope for appearance, means that a save has to update an existing row and not insert another.
 * Most switches are plain integers without boolean mode, so Drizzle returns 0 or 1 and a
 * comparison with `true` fails. The text enums narrow the TypeScript type but add no check in
 * SQLite.
 */
import { integer, real, text, unique } from 'drizzle-orm/sqlite-core'
import { SIDEBAR_TAG_DISPLAY_MAX_VISIBLE } from '../../preferences/sidebar-tag-display-preferences'
import { createdAt, imageSize, rowId, updatedAt } from '../columns'
import { settingsTable } from '../ownership'
import { optionalImageId } from './media'
import { projectId } from './project'

/**
 * A project has one row for 'segment' and one for 'concept', so the two editors can look
 * different. Sizes ending in `_px` are absolute, while the indent is relative: 1.5 em at the
 * default 16 px is 24 px. That width is stored even while `paragraph_indent` is 'none'. Deleting
 * the background picture nulls its id but leaves opacity, position, blur and zoom as they were, so
 * the id decides whether there is a picture.
 */
export const editorAppearancePreferencesTable = settingsTable(
  'editor_appearance_preferences',
  {
    id: rowId(),
    project_id: projectId(),
    scope: text({ enum: ['segment', 'concept'] }).notNull(),
    font_mode: text().notNull().default('default'),
    title_font_mode: text().notNull().default('serif'),
    width_px: real().notNull().default(896),
    font_size_px: real().notNull().default(16),
    title_size_px: real().notNull().default(36),
    font_weight: integer().notNull().default(400),
    title_font_weight: integer().notNull().default(600),
    paragraph_spacing_px: real().notNull().default(18),
    title_spacing_px: real().notNull().default(18),
    line_height: real().notNull().default(1.6),
    text_align_preset: text({ enum: ['left', 'center', 'justify'] })
      .notNull()
      .default('left'),
    title_text_align_preset: text({ enum: ['left', 'center', 'right'] })
      .notNull()
      .default('left'),
    hyphenation: integer().notNull().default(0),
    paragraph_indent: text({ enum: ['none', 'book', 'all'] })
      .notNull()
      .default('none'),
    paragraph_indent_em: real().notNull().default(1.5),
    background_image_id: optionalImageId(),
    background_image_opacity: real().default(0.25),
    background_image_size: imageSize(),
    background_image_position_x: real().notNull().default(50),
    background_image_position_y: real().notNull().default(50),
    background_image_blur: real().notNull().default(0),
    background_image_zoom: real().notNull().default(1),
    created_at: createdAt(),
    updated_at: updatedAt(),
  },
  table => [unique().on(table.project_id, table.scope)],
)

/**
 * Defaults are applied at insert, so changing one here does not alter the value in rows already
 * stored. Blur strengths are kept apart from their switches: with `segment_typewriter_blur` at 0,
 * the 2 px stays stored and is there again when the switch goes back on. Segment and concept modes
 * are separate columns, and a change to one leaves the other alone; conversation focus exists for
 * segments alone.
 */
export const editorViewPreferencesTable = settingsTable('editor_view_preferences', {
  id: rowId(),
  project_id: projectId().unique(),
  show_segment_scrollbar: integer().notNull().default(0),
  show_concept_scrollbar: integer().notNull().default(0),
  show_document_outline: integer().notNull().default(1),
  show_manuscript_scrollbar: integer().notNull().default(0),
  show_segment_references: integer().notNull().default(1),
  show_concept_references: integer().notNull().default(1),
  highlight_dialogue: integer().notNull().default(0),
  dialogue_highlight_mode: text({ enum: ['quotes', 'raya'] })
    .notNull()
    .default('quotes'),
  segment_typewriter_mode: integer().notNull().default(0),
  segment_typewriter_blur: integer().notNull().default(0),
  segment_typewriter_blur_px: real().notNull().default(2),
  segment_quillward_mode: integer().notNull().default(0),
  segment_dim_mode: integer().notNull().default(0),
  segment_dim_scope: text({ enum: ['block', 'sentence'] })
    .notNull()
    .default('block'),
  segment_conversation_focus: integer().notNull().default(0),
  concept_typewriter_mode: integer().notNull().default(0),
  concept_typewriter_blur: integer().notNull().default(0),
  concept_typewriter_blur_px: real().notNull().default(2),
  concept_quillward_mode: integer().notNull().default(0),
  concept_dim_mode: integer().notNull().default(0),
  concept_dim_scope: text({ enum: ['block', 'sentence'] })
    .notNull()
    .default('block'),
  zen_mode: integer().notNull().default(0),
  fixed_editor_toolbar: integer().notNull().default(0),
  show_bubble_menu_with_fixed_toolbar: integer().notNull().default(1),
  fixed_editor_toolbar_position: text({ enum: ['top', 'bottom'] })
    .notNull()
    .default('bottom'),
  concept_link_suggestions: integer().notNull().default(1),
  show_relationship_graph_mentions: integer().notNull().default(1),
  created_at: createdAt(),
  updated_at: updatedAt(),
})

/** The two sidebars keep the same choices, each in a table of its own. */
export const buildSidebarTagDisplayPreferenceColumns = () => ({
  id: rowId(),
  project_id: projectId().unique(),
  display_mode: text({ enum: ['all', 'selected', 'none'] })
    .notNull()
    .default('all'),
  max_visible_tags: integer().notNull().default(SIDEBAR_TAG_DISPLAY_MAX_VISIBLE.all),
  visible_tag_ids_json: text().notNull().default('[]'),
  tag_style: text({ enum: ['full', 'compact'] })
    .notNull()
    .default('full'),
  list_style: text({ enum: ['calm', 'colorful'] })
    .notNull()
    .default('calm'),
  folder_style: text({ enum: ['calm', 'colorful'] })
    .notNull()
    .default('colorful'),
  exclude_all_concept_word_counts: integer().notNull().default(0),
  hover_preview_enabled: integer().notNull().default(1),
  faded_dot_background_enabled: integer().notNull().default(1),
  created_at: createdAt(),
  updated_at: updatedAt(),
})

/**
 * The builder is called anew for each table, because Drizzle column builders take on state when a
 * table is made from them and should not be shared.
 */
export const sidebarSegmentTagDisplayPreferencesTable = settingsTable(
  'sidebar_segment_tag_display_preferences',
  buildSidebarTagDisplayPreferenceColumns(),
)

/**
 * A column added to the shared builder lands in this table as well, so a migration has to change
 * both.
 */
export const sidebarConceptTagDisplayPreferencesTable = settingsTable(
  'sidebar_concept_tag_display_preferences',
  buildSidebarTagDisplayPreferenceColumns(),
)

/**
 * The project is itself the primary key, so there is no separate id and a second row for one
 * project is refused. `rule_overrides` is JSON kept as plain text; Drizzle does not parse it, and
 * '{}' stands for no overrides.
 */
export const harperPreferencesTable = settingsTable('project_harper_preferences', {
  project_id: projectId().primaryKey(),
  rule_overrides: text().notNull().default('{}'),
})
