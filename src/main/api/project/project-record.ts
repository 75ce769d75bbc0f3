import { deserialize } from '@shared/content/rich-content'
import type { projectsTable } from '@shared/db/schemas/project'
import { type FeatureFlags, resolveProjectFeatureFlags } from '@shared/preferences/feature-modules'

export type ProjectRow = typeof projectsTable.$inferSelect

/** A project as the pages know it: its description parsed, every module's switch decided. */
export type ProjectRecord = Omit<ProjectRow, 'description' | 'feature_flags'> & {
  readonly description: unknown
  readonly feature_flags: FeatureFlags
}

export function toProjectRecord(row: ProjectRow): ProjectRecord {
  return {
    ...row,
    description: deserialize(row.description),
    feature_flags: resolveProjectFeatureFlags(row.feature_flags),
  }
}
