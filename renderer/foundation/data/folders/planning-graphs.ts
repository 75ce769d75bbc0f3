import { excerptOfFolder } from '@shared/planning/folder-excerpt'
import type { QueryClient } from '@tanstack/react-query'
import { mapChanged } from '../map-changed'
import type { WindowApi } from '../window-api'
import { folderKeys } from './folder-keys'

export type FolderPlanning = Awaited<ReturnType<WindowApi['getFolderPlanning']>>
type ProjectOutline = Awaited<ReturnType<WindowApi['getProjectOutline']>>
type FolderNode = FolderPlanning['graphRoot']
type PlanningNode = FolderNode | FolderNode['children'][number]

type ShownSegment = {
  readonly id: number
  readonly name: string
  readonly word_count: number
  readonly excerpt?: string
}

/** Shows what a saved segment looks like now in every plan that holds it. */
export function patchPlans(client: QueryClient, segment: ShownSegment): void {
  client.setQueriesData<FolderPlanning>(
    { queryKey: folderKeys.segmentGraphOfFolder() },
    planning => (planning?.segments ? patchPlanning(planning, segment) : planning),
  )
  client.setQueriesData<ProjectOutline>(
    { queryKey: folderKeys.segmentGraphOfProject() },
    outline => outline && patchGraph(outline, segment),
  )
}

function patchPlanning(planning: FolderPlanning, segment: ShownSegment): FolderPlanning {
  const segments = mapChanged(planning.segments, entry =>
    entry.id === segment.id ? withFields(entry, segment) : entry,
  )
  const patched = patchGraph(planning, segment)
  return segments === planning.segments ? patched : { ...patched, segments }
}

function patchGraph<Plan extends { readonly graphRoot: FolderNode }>(
  plan: Plan,
  segment: ShownSegment,
): Plan {
  const graphRoot = patchFolderNode(plan.graphRoot, segment)
  return graphRoot === plan.graphRoot ? plan : { ...plan, graphRoot }
}

function patchFolderNode(folder: FolderNode, segment: ShownSegment): FolderNode {
  const children = mapChanged(folder.children, node => patchNode(node, segment))
  if (children === folder.children) return folder
  const word_count = children.reduce((total, child) => total + child.word_count, 0)
  return { ...folder, children, word_count, excerpt: excerptOfFolder(children) }
}

function patchNode<Node extends PlanningNode>(node: Node, segment: ShownSegment): Node {
  if (node.type === 'folder') return patchFolderNode(node, segment) as Node
  return node.id === segment.id ? withFields(node, segment) : node
}

/** The same record when it shows all of this already. */
function withFields<Entry extends object>(entry: Entry, { id, ...fields }: ShownSegment): Entry {
  const isSame = Object.entries(fields).every(
    ([name, value]) => (entry as Record<string, unknown>)[name] === value,
  )
  return isSame ? entry : { ...entry, ...fields }
}
