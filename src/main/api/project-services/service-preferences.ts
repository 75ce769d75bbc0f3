/*
 * Reads and writes the switches that turn a project's services on or off, and finds the project's
 * live concepts. Stored rows hold only what was set explicitly; reading merges them with the
 * defaults, and a write returns the merged list again. Both throw when the project doesn't exist.
 */
import { getDb, inTransaction } from '@main/db/database'
import { isLiveConceptOf } from '@main/db/live-rows'
import { conceptsTable } from '@shared/db/schemas/concept'
import { projectServicePreferencesTable as preferences } from '@shared/db/schemas/dialogue'
import { projectsTable } from '@shared/db/schemas/project'
import {
  PROJECT_SERVICE_IDS,
  type ProjectService,
  type ProjectServiceId,
} from '@shared/dialogue/project-services'
import { eq } from 'drizzle-orm'

export function getProjectServicePreferences(projectId: number): ProjectService[] {
  requireProject(projectId)
  const rows = getDb().select().from(preferences).where(eq(preferences.project_id, projectId)).all()
  const stored = new Map(rows.map(({ service_id, enabled }) => [service_id, enabled]))
  const legacy = stored.get('connection-suggestions')
  // The service's own row comes first, then, for segment-overlap alone, the row under the older
  // id, then true. The operator has to be `??`, since `||` would turn a stored false into true.
  return PROJECT_SERVICE_IDS.map(id => ({
    id,
    enabled: stored.get(id) ?? (id === 'segment-overlap' ? legacy : undefined) ?? true,
  }))
}

export function setProjectServiceEnabled(
  projectId: number,
  id: ProjectServiceId,
  enabled: boolean,
) {
  requireProject(projectId)
  // The conflict target is the pair of project and service, so switching again overwrites the one
  // row.
  inTransaction(transaction =>
    transaction
      .insert(preferences)
      .values({ project_id: projectId, service_id: id, enabled })
      .onConflictDoUpdate({
        target: [preferences.project_id, preferences.service_id],
        set: { enabled },
      })
      .run(),
  )
  return getProjectServicePreferences(projectId)
}

export const isProjectServiceEnabled = (projectId: number, serviceId: ProjectServiceId) =>
  getProjectServicePreferences(projectId).some(({ id, enabled }) => id === serviceId && enabled)

/** The ids of the project's live concepts. Throws unless `required` are among them. */
export function readLiveConceptIds(projectId: number, required: readonly number[] = []) {
  const rows = getDb()
    .select({ id: conceptsTable.id })
    .from(conceptsTable)
    .where(isLiveConceptOf(projectId))
    .all()
  const live = new Set(rows.map(({ id }) => id))
  // An empty `required` passes, so without it a project with no live concepts gives an empty set,
  // not an error.
  if (required.every(id => live.has(id))) return live
  throw new Error('Concept does not belong to this project or is deleted')
}

function requireProject(projectId: number): void {
  const { id } = projectsTable
  const project = getDb().select({ id }).from(projectsTable).where(eq(id, projectId)).get()
  if (!project) throw new Error('Project does not exist')
}
