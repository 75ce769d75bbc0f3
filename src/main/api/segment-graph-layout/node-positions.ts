import { getDb, inTransaction } from '@main/db/database'
import { chunksOf } from '@main/utils/chunks'
import { now } from '@shared/db/columns'
import { segmentGraphNodePositionsTable as table } from '@shared/db/schemas/planning'
import type { NodePosition, SegmentGraphView } from '@shared/planning/node-positions'
import { and, eq, sql } from 'drizzle-orm'
import { assertValidViewAndNodes } from './check-positions'

const BATCH_SIZE = 100

const graphRootId = (view: SegmentGraphView) => view.graphRootFolderId ?? 0

const viewWhere = (view: SegmentGraphView) =>
  and(eq(table.project_id, view.projectId), eq(table.graph_root_folder_id, graphRootId(view)))

/** Includes positions of cards that have since been deleted or moved; the page ignores those. */
export function getSegmentGraphNodePositions(view: SegmentGraphView): NodePosition[] {
  assertValidViewAndNodes(getDb(), view)
  return getDb()
    .select()
    .from(table)
    .where(viewWhere(view))
    .all()
    .map(({ node_type, node_id, node_key, x, y }) => ({
      nodeType: node_type,
      nodeId: node_id,
      ...(node_key ? { nodeKey: node_key } : {}),
      x,
      y,
    }))
}

/** One invalid position refuses the whole list. */
export function upsertSegmentGraphNodePositions(
  view: SegmentGraphView,
  positions: readonly NodePosition[],
): void {
  const rows = positions.map(({ nodeType, nodeId, nodeKey = '', x, y }) => ({
    project_id: view.projectId,
    graph_root_folder_id: graphRootId(view),
    node_type: nodeType,
    node_id: nodeId,
    node_key: nodeKey,
    x,
    y,
  }))
  const { project_id, graph_root_folder_id, node_type, node_id, node_key } = table
  inTransaction(transaction => {
    assertValidViewAndNodes(transaction, view, positions)
    for (const batch of chunksOf(rows, BATCH_SIZE)) {
      transaction
        .insert(table)
        .values(batch)
        .onConflictDoUpdate({
          target: [project_id, graph_root_folder_id, node_type, node_id, node_key],
          set: { x: sql`excluded.x`, y: sql`excluded.y`, updated_at: now },
        })
        .run()
    }
  })
}

export function clearSegmentGraphNodePositions(view: SegmentGraphView): void {
  inTransaction(transaction => {
    assertValidViewAndNodes(transaction, view)
    transaction.delete(table).where(viewWhere(view)).run()
  })
}
