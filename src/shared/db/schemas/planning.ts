import { integer, real, sqliteTable, text, uniqueIndex } from 'drizzle-orm/sqlite-core'
import { createdAt, rowId, updatedAt } from '../columns'
import { labelsTable } from './label'
import { projectsTable } from './project'

export const graphPreferencesTable = sqliteTable(
  'graph_preferences',
  {
    id: rowId(),
    project_id: integer('project_id')
      .notNull()
      .references(() => projectsTable.id, { onDelete: 'cascade' }),
    show_all_labels: integer('show_all_labels').notNull().default(0),
    show_concepts: integer('show_concepts').notNull().default(1),
    show_segments: integer('show_segments').notNull().default(0),
    show_relationships: integer('show_relationships').notNull().default(1),
    show_arrows: integer('show_arrows').notNull().default(0),
    show_images: integer('show_images').notNull().default(0),
    show_mentions: integer('show_mentions').notNull().default(1),
    text_fade_threshold: real('text_fade_threshold').notNull().default(1),
    node_size: real('node_size').notNull().default(1),
    node_border_radius: real('node_border_radius').notNull().default(1),
    link_thickness: real('link_thickness').notNull().default(1),
    line_type: text('line_type').notNull().default('solid'),
    animate: integer('animate').notNull().default(1),
    center_force: real('center_force').notNull().default(1),
    axis_force_x: real('axis_force_x').notNull().default(1),
    axis_force_y: real('axis_force_y').notNull().default(1),
    radial_force: real('radial_force').notNull().default(0),
    orphan_orbit_enabled: integer('orphan_orbit_enabled').notNull().default(0),
    orphan_orbit_outer_radius: real('orphan_orbit_outer_radius').notNull().default(0.42),
    orphan_orbit_strength: real('orphan_orbit_strength').notNull().default(1),
    repel_force: real('repel_force').notNull().default(1),
    charge_distance: real('charge_distance').notNull().default(1),
    link_force: real('link_force').notNull().default(1),
    link_distance: real('link_distance').notNull().default(1),
    groups_json: text('groups_json').notNull().default('[]'),
    group_hostilities_json: text('group_hostilities_json').notNull().default('[]'),
    filters_json: text('filters_json')
      .notNull()
      .default('{"query":"","types":[],"tags":[],"concepts":[],"showOrphans":true}'),
    created_at: createdAt(),
    updated_at: updatedAt(),
  },
  table => [uniqueIndex('graph_preferences_project_id_unique').on(table.project_id)],
)

export const segmentGraphNodePositionsTable = sqliteTable(
  'segment_graph_node_positions',
  {
    id: rowId(),
    project_id: integer('project_id')
      .notNull()
      .references(() => projectsTable.id, { onDelete: 'cascade' }),
    graph_root_folder_id: integer('graph_root_folder_id').notNull().default(0),
    node_type: text('node_type', {
      enum: ['folder', 'segment', 'task', 'image', 'relationship'],
    }).notNull(),
    node_id: integer('node_id').notNull(),
    node_key: text('node_key').notNull().default(''),
    x: real('x').notNull(),
    y: real('y').notNull(),
    updated_at: updatedAt(),
  },
  table => [
    uniqueIndex('segment_graph_node_positions_view_node_unique').on(
      table.project_id,
      table.graph_root_folder_id,
      table.node_type,
      table.node_id,
      table.node_key,
    ),
  ],
)

export const kanbanColumnOrderTable = sqliteTable(
  'kanban_column_order',
  {
    id: rowId(),
    project_id: integer('project_id')
      .notNull()
      .references(() => projectsTable.id, { onDelete: 'cascade' }),
    label_id: integer('label_id')
      .notNull()
      .references(() => labelsTable.id, { onDelete: 'cascade' }),
    position: integer('position').notNull(),
    created_at: createdAt(),
    updated_at: updatedAt(),
  },
  table => [
    uniqueIndex('kanban_column_order_project_id_label_id_unique').on(
      table.project_id,
      table.label_id,
    ),
  ],
)

export const kanbanCardOrderTable = sqliteTable(
  'kanban_card_order',
  {
    id: rowId(),
    project_id: integer('project_id')
      .notNull()
      .references(() => projectsTable.id, { onDelete: 'cascade' }),
    label_id: integer('label_id')
      .notNull()
      .references(() => labelsTable.id, { onDelete: 'cascade' }),
    entity_type: text('entity_type', { enum: ['note', 'concept', 'segment', 'image'] }).notNull(),
    entity_id: integer('entity_id').notNull(),
    position: integer('position').notNull(),
    created_at: createdAt(),
    updated_at: updatedAt(),
  },
  table => [
    uniqueIndex('kanban_card_order_project_id_label_id_entity_type_entity_id_unique').on(
      table.project_id,
      table.label_id,
      table.entity_type,
      table.entity_id,
    ),
  ],
)
