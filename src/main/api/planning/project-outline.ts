/*
 * Builds the plan of a whole project from a handful of reads. Folders come first, because the set
 * of those outside the outline decides which live segments stay. The ids of the remaining segments
 * then drive the reading of relationships and details, and the same segments feed both the tree
 * and the figures, so the two agree on what is shown.
 */
import { getDb } from '@main/db/database'
import { isLiveSegmentOf } from '@main/db/live-rows'
import { projectsTable } from '@shared/db/schemas/project'
import { foldersTable } from '@shared/db/schemas/segment'
import { findFoldersOutsideOutline } from '@shared/tree/subtree'
import { and, asc, eq, isNull } from 'drizzle-orm'
import { buildPlanningGraph, isInOutline } from './planning-graph'
import { hydratePlanningProjections, readPlanningSegments } from './planning-segments'
import { countTasks, readSegmentDetails } from './segment-lookups'
import { getSegmentRelationships } from './segment-relationships'

/** The whole manuscript as a plan, with its figures. */
export async function getProjectOutline(projectId: number) {
  const folders = readPlanningFolders(projectId, 'segment')
  const outside = findFoldersOutsideOutline(folders)
  const live = readPlanningSegments(isLiveSegmentOf(projectId))
  // The filter comes first, so no excerpt is worked out for a segment that the outline leaves out.
  const segments = await hydratePlanningProjections(
    projectId,
    live.filter(segment => isInOutline(segment, outside)),
  )
  const segmentIds = segments.map(({ id }) => id)
  const relationships = getSegmentRelationships(segmentIds)
  const details = await readSegmentDetails(projectId, segmentIds, relationships)
  const todos = countTasks(segments, details)
  // The folders read include those outside, which are therefore taken off the count: 3 read and 2
  // outside give 1. A segment without a word count adds 0, and one that is marked as excluded from
  // the word count still adds its words.
  return {
    graphRoot: buildPlanningGraph({ root: readOutlineRoot(projectId), folders, segments, details }),
    aggregates: { todos, relationships: { total: relationships.length, groups: [] } },
    metrics: {
      segmentCount: segments.length,
      folderCount: folders.length - outside.size,
      wordCount: segments.reduce((total, { word_count }) => total + (word_count ?? 0), 0),
      relationshipCount: relationships.length,
      todoTotal: todos.total,
      todoCompleted: todos.completed,
    },
  }
}

/**
 * Deleted folders are skipped. The id settles equal positions, so siblings keep the same order
 * from one read to the next.
 */
export function readPlanningFolders(projectId: number, folderType: 'segment' | 'concept') {
  return getDb()
    .select({
      id: foldersTable.id,
      project_id: foldersTable.project_id,
      parent_folder_id: foldersTable.parent_folder_id,
      name: foldersTable.name,
      icon: foldersTable.icon,
      color: foldersTable.color,
      position: foldersTable.position,
      exclude_from_word_count: foldersTable.exclude_from_word_count,
      exclude_from_outline: foldersTable.exclude_from_outline,
      folder_type: foldersTable.folder_type,
    })
    .from(foldersTable)
    .where(
      and(
        eq(foldersTable.project_id, projectId),
        eq(foldersTable.folder_type, folderType),
        isNull(foldersTable.deleted_at),
      ),
    )
    .orderBy(asc(foldersTable.position), asc(foldersTable.id))
    .all()
}

/**
 * The root is no folder of the table but the project itself under the id 0. A project that is not
 * found still gives a root, named `Outline`.
 */
function readOutlineRoot(projectId: number) {
  const project = getDb()
    .select({ name: projectsTable.name })
    .from(projectsTable)
    .where(eq(projectsTable.id, projectId))
    .get()
  return {
    id: 0,
    name: project?.name ?? 'Outline',
    icon: null,
    exclude_from_word_count: 0,
    exclude_from_outline: 0,
    position: 0,
  }
}
