import { integer, real, sqliteTable, text, uniqueIndex } from 'drizzle-orm/sqlite-core'
import { createdAt, rowId, updatedAt } from '../columns'
import { imagesTable } from './media'
import { projectsTable } from './project'

export const editorAppearancePreferencesTable = sqliteTable(
  'editor_appearance_preferences',
  {
    id: rowId(),
    project_id: integer('project_id')
      .notNull()
      .references(() => projectsTable.id, { onDelete: 'cascade' }),
    scope: text('scope', { enum: ['segment', 'concept'] }).notNull(),
    font_mode: text('font_mode').notNull().default('default'),
    title_font_mode: text('title_font_mode').notNull().default('serif'),
    width_px: real('width_px').notNull().default(896),
    font_size_px: real('font_size_px').notNull().default(16),
    title_size_px: real('title_size_px').notNull().default(36),
    font_weight: integer('font_weight').notNull().default(400),
    title_font_weight: integer('title_font_weight').notNull().default(600),
    paragraph_spacing_px: real('paragraph_spacing_px').notNull().default(18),
    title_spacing_px: real('title_spacing_px').notNull().default(18),
    line_height: real('line_height').notNull().default(1.6),
    text_align_preset: text('text_align_preset', { enum: ['left', 'center', 'justify'] })
      .notNull()
      .default('left'),
    title_text_align_preset: text('title_text_align_preset', { enum: ['left', 'center', 'right'] })
      .notNull()
      .default('left'),
    hyphenation: integer('hyphenation').notNull().default(0),
    paragraph_indent: text('paragraph_indent').notNull().default('none'),
    paragraph_indent_em: real('paragraph_indent_em').notNull().default(1.5),
    background_image_id: integer('background_image_id').references(() => imagesTable.id, {
      onDelete: 'set null',
    }),
    background_image_opacity: real('background_image_opacity').default(0.25),
    background_image_size: text('background_image_size', { enum: ['cover', 'contain', 'auto'] })
      .notNull()
      .default('cover'),
    background_image_position_x: real('background_image_position_x').notNull().default(50),
    background_image_position_y: real('background_image_position_y').notNull().default(50),
    background_image_blur: real('background_image_blur').notNull().default(0),
    background_image_zoom: real('background_image_zoom').notNull().default(1),
    created_at: createdAt(),
    updated_at: updatedAt(),
  },
  table => [
    uniqueIndex('editor_appearance_preferences_project_id_scope_unique').on(
      table.project_id,
      table.scope,
    ),
  ],
)

export const editorViewPreferencesTable = sqliteTable(
  'editor_view_preferences',
  {
    id: rowId(),
    project_id: integer('project_id')
      .notNull()
      .references(() => projectsTable.id, { onDelete: 'cascade' }),
    show_segment_scrollbar: integer('show_segment_scrollbar').notNull().default(0),
    show_concept_scrollbar: integer('show_concept_scrollbar').notNull().default(0),
    show_document_outline: integer('show_document_outline').notNull().default(1),
    show_manuscript_scrollbar: integer('show_manuscript_scrollbar').notNull().default(0),
    show_segment_references: integer('show_segment_references').notNull().default(1),
    show_concept_references: integer('show_concept_references').notNull().default(1),
    highlight_dialogue: integer('highlight_dialogue').notNull().default(0),
    dialogue_highlight_mode: text('dialogue_highlight_mode').notNull().default('quotes'),
    segment_typewriter_mode: integer('segment_typewriter_mode').notNull().default(0),
    segment_typewriter_blur: integer('segment_typewriter_blur').notNull().default(0),
    segment_typewriter_blur_px: real('segment_typewriter_blur_px').notNull().default(2),
    segment_quillward_mode: integer('segment_quillward_mode').notNull().default(0),
    segment_dim_mode: integer('segment_dim_mode').notNull().default(0),
    segment_dim_scope: text('segment_dim_scope').notNull().default('block'),
    segment_conversation_focus: integer('segment_conversation_focus').notNull().default(0),
    concept_typewriter_mode: integer('concept_typewriter_mode').notNull().default(0),
    concept_typewriter_blur: integer('concept_typewriter_blur').notNull().default(0),
    concept_typewriter_blur_px: real('concept_typewriter_blur_px').notNull().default(2),
    concept_quillward_mode: integer('concept_quillward_mode').notNull().default(0),
    concept_dim_mode: integer('concept_dim_mode').notNull().default(0),
    concept_dim_scope: text('concept_dim_scope').notNull().default('block'),
    zen_mode: integer('zen_mode').notNull().default(0),
    fixed_editor_toolbar: integer('fixed_editor_toolbar').notNull().default(0),
    show_bubble_menu_with_fixed_toolbar: integer('show_bubble_menu_with_fixed_toolbar')
      .notNull()
      .default(1),
    fixed_editor_toolbar_position: text('fixed_editor_toolbar_position', {
      enum: ['top', 'bottom'],
    })
      .notNull()
      .default('bottom'),
    concept_link_suggestions: integer('concept_link_suggestions').notNull().default(1),
    show_relationship_graph_mentions: integer('show_relationship_graph_mentions')
      .notNull()
      .default(1),
    created_at: createdAt(),
    updated_at: updatedAt(),
  },
  table => [uniqueIndex('editor_view_preferences_project_id_unique').on(table.project_id)],
)

export const sidebarSegmentTagDisplayPreferencesTable = sqliteTable(
  'sidebar_segment_tag_display_preferences',
  {
    id: rowId(),
    project_id: integer('project_id')
      .notNull()
      .references(() => projectsTable.id, { onDelete: 'cascade' }),
    display_mode: text('display_mode', { enum: ['all', 'selected', 'none'] })
      .notNull()
      .default('all'),
    max_visible_tags: integer('max_visible_tags').notNull().default(9999),
    visible_tag_ids_json: text('visible_tag_ids_json').notNull().default('[]'),
    tag_style: text('tag_style', { enum: ['full', 'compact'] })
      .notNull()
      .default('full'),
    list_style: text('list_style', { enum: ['calm', 'colorful'] })
      .notNull()
      .default('calm'),
    folder_style: text('folder_style', { enum: ['calm', 'colorful'] })
      .notNull()
      .default('colorful'),
    exclude_all_concept_word_counts: integer('exclude_all_concept_word_counts')
      .notNull()
      .default(0),
    hover_preview_enabled: integer('hover_preview_enabled').notNull().default(1),
    faded_dot_background_enabled: integer('faded_dot_background_enabled').notNull().default(1),
    created_at: createdAt(),
    updated_at: updatedAt(),
  },
  table => [
    uniqueIndex('sidebar_segment_tag_display_preferences_project_id_unique').on(table.project_id),
  ],
)

export const sidebarConceptTagDisplayPreferencesTable = sqliteTable(
  'sidebar_concept_tag_display_preferences',
  {
    id: rowId(),
    project_id: integer('project_id')
      .notNull()
      .references(() => projectsTable.id, { onDelete: 'cascade' }),
    display_mode: text('display_mode', { enum: ['all', 'selected', 'none'] })
      .notNull()
      .default('all'),
    max_visible_tags: integer('max_visible_tags').notNull().default(9999),
    visible_tag_ids_json: text('visible_tag_ids_json').notNull().default('[]'),
    tag_style: text('tag_style', { enum: ['full', 'compact'] })
      .notNull()
      .default('full'),
    list_style: text('list_style', { enum: ['calm', 'colorful'] })
      .notNull()
      .default('calm'),
    folder_style: text('folder_style', { enum: ['calm', 'colorful'] })
      .notNull()
      .default('colorful'),
    exclude_all_concept_word_counts: integer('exclude_all_concept_word_counts')
      .notNull()
      .default(0),
    hover_preview_enabled: integer('hover_preview_enabled').notNull().default(1),
    faded_dot_background_enabled: integer('faded_dot_background_enabled').notNull().default(1),
    created_at: createdAt(),
    updated_at: updatedAt(),
  },
  table => [
    uniqueIndex('sidebar_concept_tag_display_preferences_project_id_unique').on(table.project_id),
  ],
)

export const harperPreferencesTable = sqliteTable('project_harper_preferences', {
  project_id: integer('project_id')
    .primaryKey()
    .references(() => projectsTable.id, { onDelete: 'cascade' }),
  rule_overrides: text('rule_overrides').notNull().default('{}'),
})
