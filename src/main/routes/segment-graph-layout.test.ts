/*
 * Calls the graph layout handlers directly, so the schemas and the storing behind them are tested
 * together. Each test starts with a new project, one segment and one image.
 */
import { createFolder } from '@main/api/folder/create-folder'
import { addSegmentImage } from '@main/api/segment/segment-images'
import { insertImage, insertProject, insertSegment } from '@main/db/testing/rows'
import { workspacePerTest } from '@main/db/testing/workspace-per-test'
import type { NodePosition, SegmentGraphView } from '@shared/planning/node-positions'
import { beforeEach, expect, it } from 'vitest'
import { segmentGraphLayoutIpcHandlers as api } from './segment-graph-layout'

workspacePerTest()
let outline: SegmentGraphView
let segment: NodePosition
beforeEach(() => {
  outline = { projectId: insertProject().id, graphRootFolderId: null }
  segment = { nodeType: 'segment', nodeId: insertSegment(outline.projectId).id, x: 1, y: 2 }
  insertImage(outline.projectId)
})

/**
 * Folder 0 is accepted as a card in the view without a root folder, and refused in the view of a
 * folder.
 */
const root: NodePosition = { nodeType: 'folder', nodeId: 0, x: 0, y: 0 }

it('keeps the positions of each view apart; of one card the last position counts', () => {
  const folder = { ...outline, graphRootFolderId: createFolder(outline.projectId).id }
  // The link comes first because a copy of an image names the segment it belongs to. Without it
  // the reference is refused, as the last row of the table below shows.
  addSegmentImage(segment.nodeId, 1)
  const copy = { ...segment, nodeType: 'image', nodeKey: `segment:${segment.nodeId}` } as const
  api.upsertSegmentGraphNodePositions(outline, [root, copy, segment, { ...segment, x: 9 }])
  api.upsertSegmentGraphNodePositions(folder, [segment])
  expect(() => api.upsertSegmentGraphNodePositions(folder, [root])).toThrow('Invalid graph layout')
  expect(api.getSegmentGraphNodePositions(outline)).toEqual([root, copy, { ...segment, x: 9 }])
  api.clearSegmentGraphNodePositions(outline)
  expect(api.getSegmentGraphNodePositions(outline)).toEqual([])
  expect(api.getSegmentGraphNodePositions(folder)).toEqual([segment])
})

it.each<[Partial<NodePosition>, string]>([
  [{ nodeId: 0 }, 'Invalid graph layout'],
  [{ x: Number.POSITIVE_INFINITY }, 'Invalid graph layout'],
  [{ nodeKey: 'k'.repeat(65) }, 'Invalid graph layout'],
  [{ nodeType: 'task' }, 'Invalid graph node'],
  [{ nodeType: 'relationship' }, 'Invalid graph relationship'],
  [{ nodeType: 'image', nodeKey: 'segment:1' }, 'Invalid graph image reference'],
])('refuses the whole list for %j', (fault, message) => {
  // The good position comes first, so storing item by item would leave it behind. Id 0 passes the
  // schema and is refused later; the key of 65 characters is one too long.
  const positions = [segment, { ...segment, ...fault }]
  expect(() => api.upsertSegmentGraphNodePositions(outline, positions)).toThrow(message)
  expect(api.getSegmentGraphNodePositions(outline)).toEqual([])
})
