import type { foldersTable } from '@shared/db/schemas/segment'
import { excerptOfFolder } from '@shared/planning/folder-excerpt'
import { findFoldersOutsideOutline } from '@shared/tree/subtree'
import { groupPairs } from '@shared/utils/group-pairs'
import type { PlanningSegment } from './planning-segments'
import type { RelatedConcept } from './related-concepts'
import type { getPlanningLabelsBySegment, getSegmentGraphImages } from './segment-details'
import type { RelatedSegment } from './segment-relationships'
import type { SegmentTask } from './segment-tasks'

type FolderLook = Pick<
  typeof foldersTable.$inferSelect,
  'id' | 'name' | 'icon' | 'exclude_from_word_count' | 'exclude_from_outline' | 'position'
> & { readonly color?: string | null }

export type PlanningFolder = FolderLook & { readonly parent_folder_id: number | null }

type TaskNode = { readonly type: 'task' } & Pick<
  SegmentTask,
  'id' | 'content' | 'completed' | 'color' | 'position'
>

type SegmentNode = Omit<PlanningSegment, 'planning_excerpt' | 'position' | 'word_count'> & {
  readonly type: 'segment'
  readonly position: number
  readonly word_count: number
  readonly excerpt: string
  readonly taskTotal: number
  readonly taskCompleted: number
  readonly date_count: number
  readonly labels: BySegment<'labels'>
  readonly relatedConcepts: readonly RelatedConcept[]
  readonly relatedSegments: readonly RelatedSegment[]
  readonly images: BySegment<'images'>
  readonly children: readonly TaskNode[]
}

export type FolderNode = Omit<FolderLook, 'position'> & {
  readonly type: 'folder'
  readonly position: number
  readonly word_count: number
  readonly excerpt: string
  readonly children: readonly PlanningNode[]
}

type PlanningNode = FolderNode | SegmentNode

/** What is known of the segments, by segment id. */
export type SegmentDetails = {
  readonly tasks: ReadonlyMap<number, readonly SegmentTask[]>
  readonly labels: ReturnType<typeof getPlanningLabelsBySegment>
  readonly relatedConcepts: ReadonlyMap<number, readonly RelatedConcept[]>
  readonly relatedSegments: ReadonlyMap<number, readonly RelatedSegment[]>
  readonly images: ReturnType<typeof getSegmentGraphImages>
  readonly dateCounts: ReadonlyMap<number, number>
}

type BySegment<Name extends keyof SegmentDetails> =
  SegmentDetails[Name] extends ReadonlyMap<number, infer Value> ? Value : never

type PlanningGraph = {
  /** Id 0 stands for the whole project. */
  readonly root: FolderLook
  readonly folders: readonly PlanningFolder[]
  readonly segments: readonly PlanningSegment[]
  readonly details: SegmentDetails
}

/** The tree that the planning views draw, without what the writer keeps out of the outline. */
export function buildPlanningGraph({
  root,
  folders,
  segments,
  details,
}: PlanningGraph): FolderNode {
  const outside = findFoldersOutsideOutline(folders)
  const foldersByParent = groupPairs(
    folders
      .filter(({ id }) => !outside.has(id))
      .map(folder => [folder.parent_folder_id, folder] as const),
  )
  const segmentsByFolder = groupPairs(
    segments
      .filter(segment => isInOutline(segment, outside))
      .map(segment => [segment.folder_id, segment] as const),
  )
  // A folder that lies in itself, after a merge of two computers' changes, is drawn once.
  const drawn = new Set<number>()
  const buildFolder = (folder: FolderLook): FolderNode => {
    drawn.add(folder.id)
    const id = folder.id === 0 ? null : folder.id
    const subfolders = (foldersByParent.get(id) ?? []).filter(child => !drawn.has(child.id))
    const children = [
      ...subfolders.map(buildFolder),
      ...(segmentsByFolder.get(id) ?? []).map(segment => buildSegment(segment, details)),
    ]
    return toFolderNode(folder, children.sort(comparePositionThenId))
  }
  return buildFolder(root)
}

export function isInOutline(
  { exclude_from_outline, folder_id }: PlanningSegment,
  foldersOutside: ReadonlySet<number>,
): boolean {
  return exclude_from_outline !== 1 && (folder_id === null || !foldersOutside.has(folder_id))
}

/** The plan's own order: what has no position comes first, and age plays no part. */
export function comparePositionThenId(
  a: { readonly position: number | null; readonly id: number },
  b: { readonly position: number | null; readonly id: number },
): number {
  return (a.position ?? 0) - (b.position ?? 0) || a.id - b.id
}

function toFolderNode(folder: FolderLook, children: readonly PlanningNode[]): FolderNode {
  return {
    type: 'folder',
    id: folder.id,
    name: folder.name,
    icon: folder.icon,
    color: folder.color,
    exclude_from_word_count: folder.exclude_from_word_count,
    exclude_from_outline: folder.exclude_from_outline,
    position: folder.position ?? 0,
    word_count: children.reduce((total, { word_count }) => total + word_count, 0),
    excerpt: excerptOfFolder(children),
    children,
  }
}

function buildSegment(segment: PlanningSegment, details: SegmentDetails): SegmentNode {
  const { planning_excerpt, position, word_count, ...rest } = segment
  const tasks = [...(details.tasks.get(segment.id) ?? [])].sort(comparePositionThenId)
  return {
    type: 'segment',
    ...rest,
    position: position ?? 0,
    word_count: word_count ?? 0,
    excerpt: planning_excerpt ?? '',
    taskTotal: tasks.length,
    taskCompleted: tasks.filter(({ completed }) => completed).length,
    date_count: details.dateCounts.get(segment.id) ?? 0,
    labels: details.labels.get(segment.id) ?? [],
    relatedConcepts: details.relatedConcepts.get(segment.id) ?? [],
    relatedSegments: details.relatedSegments.get(segment.id) ?? [],
    images: details.images.get(segment.id) ?? [],
    children: tasks.map(({ id, content, completed, color, position }) => ({
      type: 'task',
      id,
      content,
      completed,
      color,
      position,
    })),
  }
}
