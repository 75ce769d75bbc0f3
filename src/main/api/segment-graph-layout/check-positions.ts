import type { DatabaseReader } from '@main/db/database'
import { isOneOf } from '@main/db/json-list'
import { isLiveSegmentOf } from '@main/db/live-rows'
import { imagesTable } from '@shared/db/schemas/media'
import { notesTable } from '@shared/db/schemas/note'
import { relationshipsTable, relationshipTypesTable } from '@shared/db/schemas/relationship'
import { foldersTable, segmentImagesTable, segmentsTable } from '@shared/db/schemas/segment'
import type { GraphNodeType, NodePosition, SegmentGraphView } from '@shared/planning/node-positions'
import { and, count, eq, isNull } from 'drizzle-orm'

const nodeTables = {
  folder: foldersTable,
  segment: segmentsTable,
  task: notesTable,
  image: imagesTable,
}

/** Every position must belong to something live in the view's project. */
export function assertValidViewAndNodes(
  database: DatabaseReader,
  view: SegmentGraphView,
  positions: readonly NodePosition[] = [],
): void {
  const { projectId, graphRootFolderId } = view
  if (positions.some(position => position.nodeId === 0 && !isProjectLayoutRoot(view, position))) {
    throw new Error('Invalid graph layout')
  }
  if (graphRootFolderId !== null && !areLive(database, projectId, 'folder', [graphRootFolderId])) {
    throw new Error('Invalid graph view')
  }
  for (const type of ['folder', 'segment', 'task', 'image'] as const) {
    if (!areLive(database, projectId, type, idsOf(positions, type))) {
      throw new Error('Invalid graph node')
    }
  }
  if (!areLiveRelationships(database, projectId, idsOf(positions, 'relationship'))) {
    throw new Error('Invalid graph relationship')
  }
  if (!areReferenceImages(database, projectId, positions)) {
    throw new Error('Invalid graph image reference')
  }
}

const isProjectLayoutRoot = (view: SegmentGraphView, { nodeType, nodeKey }: NodePosition) =>
  view.graphRootFolderId === null && nodeType === 'folder' && !nodeKey

function idsOf(positions: readonly NodePosition[], type: GraphNodeType): number[] {
  const ofType = positions.filter(({ nodeType, nodeId }) => nodeType === type && nodeId > 0)
  return [...new Set(ofType.map(({ nodeId }) => nodeId))]
}

function areLive(
  database: DatabaseReader,
  projectId: number,
  type: keyof typeof nodeTables,
  ids: readonly number[],
): boolean {
  const table = nodeTables[type]
  const found = database
    .select({ rows: count() })
    .from(table)
    .where(and(isOneOf(table.id, ids), eq(table.project_id, projectId), isNull(table.deleted_at)))
    .get()
  return found?.rows === ids.length
}

function areLiveRelationships(database: DatabaseReader, projectId: number, ids: readonly number[]) {
  const found = database
    .select({ rows: count() })
    .from(relationshipsTable)
    .innerJoin(relationshipTypesTable, eq(relationshipTypesTable.id, relationshipsTable.type_id))
    .where(
      and(
        isOneOf(relationshipsTable.id, ids),
        eq(relationshipTypesTable.project_id, projectId),
        isNull(relationshipsTable.deleted_at),
      ),
    )
    .get()
  return found?.rows === ids.length
}

/** The copy of a shared image is keyed by a segment that has it as a reference image. */
function areReferenceImages(
  database: DatabaseReader,
  projectId: number,
  positions: readonly NodePosition[],
): boolean {
  const copies = positions.filter(({ nodeType, nodeKey }) => nodeType === 'image' && nodeKey)
  if (copies.length === 0) return true
  const references = database
    .select({ imageId: segmentImagesTable.image_id, segmentId: segmentsTable.id })
    .from(segmentImagesTable)
    .innerJoin(segmentsTable, eq(segmentsTable.id, segmentImagesTable.segment_id))
    .where(isLiveSegmentOf(projectId))
    .all()
  const known = new Set(references.map(row => `${row.imageId}:segment:${row.segmentId}`))
  return copies.every(({ nodeId, nodeKey }) => known.has(`${nodeId}:${nodeKey}`))
}
