/*
 * Loads and saves the graph preferences of a project, one row for each. Plain fields are
 * translated through a table of column names, with booleans held as numbers; the three lists are
 * held as JSON and pass through the normalizers when read. Saving returns the row through the same
 * reader, so both functions give the same shape.
 */
import { getDb, inTransaction } from '@main/db/database'
import { now } from '@shared/db/columns'
import { graphPreferencesTable } from '@shared/db/schemas/planning'
import {
  DEFAULT_GRAPH_PREFERENCES,
  type GraphPreferences,
  type GraphPreferencesChange,
  type GraphSettings,
} from '@shared/planning/graph-preferences'
import { parseJson } from '@shared/utils/parse-json'
import { eq } from 'drizzle-orm'
import { touchProjectInDatabase } from '../project-activity/touch-project'
import { normalizeFilters, normalizeGroups, normalizeHostilities } from './stored-lists'

type Row = typeof graphPreferencesTable.$inferSelect
/**
 * What has a column of its own; the three excluded fields are JSON and are handled by name.
 */
type PlainField = Exclude<keyof GraphSettings, 'filters' | 'groups' | 'groupHostilities'>

/**
 * Both directions use this table. `satisfies` makes a plain field without an entry, or an entry
 * naming no column, a type error.
 */
const columnOfField = {
  showAllLabels: 'show_all_labels',
  showConcepts: 'show_concepts',
  showSegments: 'show_segments',
  showRelationships: 'show_relationships',
  showArrows: 'show_arrows',
  showImages: 'show_images',
  showMentions: 'show_mentions',
  textFadeThreshold: 'text_fade_threshold',
  nodeSize: 'node_size',
  nodeBorderRadius: 'node_border_radius',
  linkThickness: 'link_thickness',
  animate: 'animate',
  centerForce: 'center_force',
  radialForce: 'radial_force',
  orphanOrbitEnabled: 'orphan_orbit_enabled',
  orphanOrbitOuterRadius: 'orphan_orbit_outer_radius',
  orphanOrbitStrength: 'orphan_orbit_strength',
  repelForce: 'repel_force',
  chargeDistance: 'charge_distance',
  linkForce: 'link_force',
  linkDistance: 'link_distance',
} as const satisfies Record<PlainField, keyof Row>

const plainFields = Object.keys(columnOfField) as PlainField[]

export function getGraphPreferences(projectId: number): GraphPreferences {
  const row = getDb()
    .select()
    .from(graphPreferencesTable)
    .where(eq(graphPreferencesTable.project_id, projectId))
    .get()
  // Reading creates no row; a project without one gets the defaults until its first save.
  return row ? fromDb(row) : { projectId, ...DEFAULT_GRAPH_PREFERENCES }
}

export function upsertGraphPreferences({ projectId, ...changes }: GraphPreferencesChange) {
  // Holds only the fields that were given. The insert lays them over the defaults, while the
  // conflict branch sets them alone, so that saving `nodeSize` leaves an existing row's other
  // settings as they are.
  const changed = toDbUpdate(changes)
  return inTransaction(transaction => {
    const row = transaction
      .insert(graphPreferencesTable)
      // The columns' own defaults differ from the record's, so a new row gets every field.
      .values({ project_id: projectId, ...toDbUpdate(DEFAULT_GRAPH_PREFERENCES), ...changed })
      .onConflictDoUpdate({
        target: graphPreferencesTable.project_id,
        set: { ...changed, updated_at: now },
      })
      .returning()
      .get()
    touchProjectInDatabase(projectId, transaction)
    return fromDb(row)
  })
}

function fromDb(row: Row): GraphPreferences {
  // The type of the default decides how a column is read: a stored 1 becomes true for
  // `showArrows`, but stays 1 for `nodeSize`.
  const plain = plainFields.map(field => {
    const value = row[columnOfField[field]]
    return [field, typeof DEFAULT_GRAPH_PREFERENCES[field] === 'boolean' ? value === 1 : value]
  })
  return {
    ...(Object.fromEntries(plain) as Pick<GraphSettings, PlainField>),
    projectId: row.project_id,
    filters: normalizeFilters(parseJson(row.filters_json)),
    groups: normalizeGroups(parseJson(row.groups_json)),
    groupHostilities: normalizeHostilities(parseJson(row.group_hostilities_json)),
  }
}

function toDbUpdate(changes: Partial<GraphSettings>): Partial<Row> {
  const { filters, groups, groupHostilities } = changes
  // Only `undefined` is skipped, so false and 0 are saved. `Number` turns true into 1 and false
  // into 0, and leaves numbers as they are.
  const plain = plainFields
    .filter(field => changes[field] !== undefined)
    .map(field => [columnOfField[field], Number(changes[field])])
  // An absent list spreads nothing and keeps its column; an empty one is truthy and is saved as
  // `[]`. Filters are completed before they are stored, the other two lists when they are read.
  return {
    ...Object.fromEntries(plain),
    ...(filters && { filters_json: JSON.stringify(normalizeFilters(filters)) }),
    ...(groups && { groups_json: JSON.stringify(groups) }),
    ...(groupHostilities && { group_hostilities_json: JSON.stringify(groupHostilities) }),
  }
}
