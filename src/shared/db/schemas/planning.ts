/*
 * Declares, through Drizzle, the SQLite tables that hold how one project's graphs and label board
 * are arranged. Their rows hang on a project through `projectId()`, so they go when it is deleted.
 * Cards and graph nodes are named by a kind and an id without a foreign key, because the id can
 * point into different tables; deleting the entity itself therefore cascades to no row here. The
 * columns of the position index are all NOT NULL, which matters because SQLite treats NULLs as
 * distinct and would otherwise let one node have two positions in a view. An `enum` on a text
 * column narrows the TypeScript type and adds no check in the database.
 */
import { integer, real, text, unique, uniqueIndex } from 'drizzle-orm/sqlite-core'
import { createdAt, rowId, updatedAt } from '../columns'
import { settingsTable, work, workTable } from '../ownership'
import { labelId } from './label'
import { projectId } from './project'

/** How a project's story graph looks and moves. */
export const graphPreferencesTable = settingsTable('graph_preferences', {
  id: rowId(),
  project_id: projectId().unique(),
  show_all_labels: integer().notNull().default(0),
  show_concepts: integer().notNull().default(1),
  show_segments: integer().notNull().default(0),
  show_relationships: integer().notNull().default(1),
  show_arrows: integer().notNull().default(0),
  show_images: integer().notNull().default(0),
  show_mentions: integer().notNull().default(1),
  text_fade_threshold: real().notNull().default(1),
  node_size: real().notNull().default(1),
  node_border_radius: real().notNull().default(1),
  link_thickness: real().notNull().default(1),
  line_type: text().notNull().default('solid'),
  animate: integer().notNull().default(1),
  center_force: real().notNull().default(1),
  axis_force_x: real().notNull().default(1),
  axis_force_y: real().notNull().default(1),
  radial_force: real().notNull().default(0),
  orphan_orbit_enabled: integer().notNull().default(0),
  orphan_orbit_outer_radius: real().notNull().default(0.42),
  orphan_orbit_strength: real().notNull().default(1),
  repel_force: real().notNull().default(1),
  charge_distance: real().notNull().default(1),
  link_force: real().notNull().default(1),
  link_distance: real().notNull().default(1),
  groups_json: work(text().notNull().default('[]')),
  group_hostilities_json: work(text().notNull().default('[]')),
  filters_json: text()
    .notNull()
    .default('{"query":"","types":[],"tags":[],"concepts":[],"showOrphans":true}'),
  created_at: createdAt(),
  updated_at: updatedAt(),
})

/** Where the writer left the cards of an outline or of one folder's graph. */
export const segmentGraphNodePositionsTable = settingsTable(
  'segment_graph_node_positions',
  {
    id: rowId(),
    project_id: projectId(),
    /** 0 is the project's outline. */
    graph_root_folder_id: integer().notNull().default(0),
    node_type: text({
      enum: ['folder', 'segment', 'task', 'image', 'relationship'],
    }).notNull(),
    node_id: integer().notNull(),
    node_key: text().notNull().default(''),
    x: real().notNull(),
    y: real().notNull(),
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

/** Each column of the board is a label, each card an entity that has it. */
export const kanbanColumnOrderTable = workTable(
  'kanban_column_order',
  {
    id: rowId(),
    project_id: projectId(),
    label_id: labelId(),
    position: integer().notNull(),
    created_at: createdAt(),
    updated_at: updatedAt(),
  },
  table => [unique().on(table.project_id, table.label_id)],
)

/**
 * A card is placed per label, so an entity with two labels has two rows and two independent
 * positions. Note 7 under labels 3 and 5 gives two valid rows; a second row for note 7 under label
 * 3 is refused, while concept 7 under label 3 is a different card. `position` is not unique, so a
 * reorder may write rows one by one and pass through equal values.
 */
export const kanbanCardOrderTable = workTable(
  'kanban_card_order',
  {
    id: rowId(),
    project_id: projectId(),
    label_id: labelId(),
    entity_type: text({ enum: ['note', 'concept', 'segment', 'image'] }).notNull(),
    entity_id: integer().notNull(),
    position: integer().notNull(),
    created_at: createdAt(),
    updated_at: updatedAt(),
  },
  table => [unique().on(table.project_id, table.label_id, table.entity_type, table.entity_id)],
)
