/*
 * Patches cached planning graphs in place of refetching them when a segment or a concept's excerpt
 * changes. A change function is applied to every segment in each cached folder and project graph,
 * and folders above a changed segment get new totals. Objects that did not change keep their
 * identity at every level, and the checks with `===` depend on that to leave untouched plans
 * alone.
 */
import { excerptOfFolder } from '@shared/planning/folder-excerpt'
import type { QueryClient } from '@tanstack/react-query'
import { mapChanged } from '../map-changed'
import type { WindowApi } from '../window-api'
import { folderKeys } from './folder-keys'

export type FolderPlanning = Awaited<ReturnType<WindowApi['getFolderPlanning']>>
type ProjectOutline = Awaited<ReturnType<WindowApi['getProjectOutline']>>
type FolderNode = FolderPlanning['graphRoot']
type PlanningNode = FolderNode | FolderNode['children'][number]
/**
 * A graph node that isn't a folder, which is what the change functions receive.
 */
type SegmentNode = Exclude<PlanningNode, { readonly type: 'folder' }>

/**
 * `excerpt` is optional: if it is left out, the entry keeps the excerpt it had.
 */
type ShownSegment = {
  readonly id: number
  readonly name: string
  readonly word_count: number
  readonly excerpt?: string
}

/** Shows what a saved segment looks like now in every plan that holds it. */
export function patchPlans(client: QueryClient, shown: ShownSegment): void {
  patchGraphs(client, segment => withFields(segment, shown))
  client.setQueriesData<FolderPlanning>(
    { queryKey: folderKeys.segmentGraphOfFolder() },
    planning => {
      // A folder's plan also holds a flat list of segments beside its graph, which `patchGraphs`
      // does not touch.
      if (!planning?.segments) return planning
      const segments = mapChanged(planning.segments, entry => withFields(entry, shown))
      return segments === planning.segments ? planning : { ...planning, segments }
    },
  )
}

/** Shows the new opening of a concept beside the segments that are related to it. */
export function patchRelatedConcepts(
  client: QueryClient,
  concept: { readonly id: number; readonly excerpt: string },
): void {
  patchGraphs(client, segment => {
    const relatedConcepts = mapChanged(segment.relatedConcepts, related =>
      withFields(related, concept),
    )
    // Returning the same segment when no related concept changed keeps the folders above it from
    // being rebuilt.
    return relatedConcepts === segment.relatedConcepts ? segment : { ...segment, relatedConcepts }
  })
}

type SegmentChange = (segment: SegmentNode) => SegmentNode

function patchGraphs(client: QueryClient, change: SegmentChange): void {
  // Called without an id, these keys are prefixes, so the plans of all folders and projects in the
  // cache are reached.
  const keys = [folderKeys.segmentGraphOfFolder(), folderKeys.segmentGraphOfProject()]
  for (const queryKey of keys) {
    client.setQueriesData<ProjectOutline>({ queryKey }, plan => {
      if (!plan) return plan
      const graphRoot = patchFolderNode(plan.graphRoot, change)
      return graphRoot === plan.graphRoot ? plan : { ...plan, graphRoot }
    })
  }
}

/**
 * Works from the bottom up: subfolders are patched before their parent, so the parent adds up
 * totals that are already current. If a segment goes from 10 to 15 words beside one of 20, its
 * folder goes from 30 to 35, and so does each folder above by the same 5.
 */
function patchFolderNode(folder: FolderNode, change: SegmentChange): FolderNode {
  const children = mapChanged(folder.children, node =>
    node.type === 'folder' ? patchFolderNode(node, change) : change(node),
  )
  if (children === folder.children) return folder
  const word_count = children.reduce((total, child) => total + child.word_count, 0)
  return { ...folder, children, word_count, excerpt: excerptOfFolder(children) }
}

type Identified = { readonly id: number }

/** Returns the same object if it is another entity, or already has these values. */
function withFields<Entry extends Identified>(entry: Entry, shown: Identified): Entry {
  // Compares only the fields that `shown` has; others on the entry play no part.
  const isSame = Object.entries(shown).every(
    ([name, value]) => (entry as Record<string, unknown>)[name] === value,
  )
  // The id must match before anything is merged, since callers pass every entry through here.
  return entry.id !== shown.id || isSame ? entry : { ...entry, ...shown }
}
