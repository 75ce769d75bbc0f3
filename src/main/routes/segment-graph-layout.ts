/*
 * Checks the requests that read, store and clear the positions of cards in a segment graph. A view
 * is a project together with a root folder or null.
 */
import {
  clearSegmentGraphNodePositions,
  getSegmentGraphNodePositions,
  upsertSegmentGraphNodePositions,
} from '@main/api/segment-graph-layout/node-positions'
import { checked } from '@main/ipc/handler-table'
import { GRAPH_NODE_TYPES } from '@shared/planning/node-positions'
import { z } from 'zod'
import { undoable } from './undoable'

const INVALID = 'Invalid graph layout'

const viewSchema = z.object(
  { projectId: z.int(INVALID).positive(INVALID), graphRootFolderId: z.int(INVALID).nullable() },
  INVALID,
)

/**
 * Id 0 has to pass because the root folder's card uses it. Coordinates may be negative or
 * fractional but must be finite. The schema's faults share one message.
 */
const positionSchema = z.object(
  {
    nodeType: z.enum(GRAPH_NODE_TYPES, INVALID),
    nodeId: z.int(INVALID).nonnegative(INVALID),
    nodeKey: z.string(INVALID).max(64, INVALID).optional(),
    x: z.number(INVALID),
    y: z.number(INVALID),
  },
  INVALID,
)

export const segmentGraphLayoutIpcHandlers = {
  getSegmentGraphNodePositions: checked([viewSchema], getSegmentGraphNodePositions),
  upsertSegmentGraphNodePositions: checked(
    [viewSchema, z.array(positionSchema, INVALID).readonly()],
    upsertSegmentGraphNodePositions,
  ),
  clearSegmentGraphNodePositions: checked([viewSchema], clearSegmentGraphNodePositions, undoable),
}
