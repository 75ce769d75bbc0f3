/*
 * Builds the cache keys for folders and planning graphs. The graphs of projects and folders and
 * the folder text stats share the 'segment', 'graph' prefix; node positions do not.
 */
import { type Id, keysUnder } from '../keys-under'

export const folderKeys = {
  folder: keysUnder<[folderId: Id]>('folder', 'single'),
  segmentGraph: keysUnder('segment', 'graph'),
  segmentGraphOfProject: keysUnder<[projectId: Id]>('segment', 'graph', 'project'),
  segmentGraphOfFolder: keysUnder<[folderId: Id]>('segment', 'graph', 'folder'),
  nodePositions: keysUnder<[projectId: Id, rootFolderId: Id]>('segmentGraphNodePositions'),
  folderTextStats: keysUnder<[folderId: Id]>('segment', 'graph', 'folder-text-stats'),
}
