import { getDb } from '@main/db/database'
import { isOneOf } from '@main/db/json-list'
import { conceptsTable } from '@shared/db/schemas/concept'
import { foldersTable, segmentsTable } from '@shared/db/schemas/segment'
import { collectSubtreeIds } from '@shared/tree/subtree'
import { compareNames } from '@shared/utils/by-name'
import { groupPairs } from '@shared/utils/group-pairs'
import { and, eq, isNull } from 'drizzle-orm'
import { buildPlanningGraph } from './planning-graph'
import {
  hydratePlanningProjections,
  isCounted,
  type PlanningSegment,
  readPlanningSegments,
} from './planning-segments'
import { readPlanningFolders } from './project-outline'
import { countTasks, readSegmentDetails } from './segment-lookups'
import { getSegmentRelationships, type SegmentRelationship } from './segment-relationships'

/** One folder as a plan: the tree below it, and its own segments with their tasks and relations. */
export async function getFolderPlanning(folderId: number) {
  const folder = getDb()
    .select()
    .from(foldersTable)
    .where(and(eq(foldersTable.id, folderId), isNull(foldersTable.deleted_at)))
    .get()
  if (!folder) throw new Error('Folder not found')
  const projectId = folder.project_id
  const folders = readPlanningFolders(projectId, folder.folder_type)
  const below = collectSubtreeIds(folders, [folderId])
  const segments = await hydratePlanningProjections(
    projectId,
    readPlanningSegments(
      and(isOneOf(segmentsTable.folder_id, [...below]), isNull(segmentsTable.deleted_at)),
    ),
  )
  const segmentIds = segments.map(({ id }) => id)
  const relationships = getSegmentRelationships(segmentIds)
  const details = await readSegmentDetails(projectId, segmentIds, relationships)
  const own = segments.filter(segment => segment.folder_id === folderId)
  const entries = readRelationshipEntries(projectId, own, relationships)
  const childCounts = groupPairs(folders.map(({ parent_folder_id, id }) => [parent_folder_id, id]))
  const countedFolders = collectSubtreeIds(folders.filter(isCounted), [folderId])
  const counted = segments.filter(
    segment => isCounted(segment) && countedFolders.has(segment.folder_id ?? 0),
  )
  return {
    wordCount: counted.reduce((sum, { word_count }) => sum + (word_count ?? 0), 0),
    // Dates belong to the outline of the whole project only.
    graphRoot: buildPlanningGraph({
      root: folder,
      // on its own page it is shown also when it, or what it lies in, is left out of the outline
      folders: folders.filter(({ id }) => id !== folderId && below.has(id)),
      segments,
      details: { ...details, dateCounts: new Map() },
    }),
    childFolders: folders
      .filter(({ parent_folder_id }) => parent_folder_id === folderId)
      .map(child => ({ ...child, directChildCount: childCounts.get(child.id)?.length ?? 0 })),
    segments: own.map(({ id, project_id, folder_id, name, position, word_count, ...segment }) => ({
      id,
      project_id,
      folder_id,
      name,
      position: position ?? 0,
      word_count: word_count ?? 0,
      excerpt: segment.planning_excerpt ?? '',
      labels: details.labels.get(id) ?? [],
      relationships: entries.get(id) ?? [],
      notes: details.tasks.get(id) ?? [],
    })),
    aggregates: {
      todos: countTasks(own, details),
      relationships: groupRelationships(own, entries),
    },
  }
}

type End = { readonly type: string; readonly id: number }

type RelationshipEntry = {
  readonly id: number
  readonly direction: 'outgoing' | 'incoming'
  readonly icon: string | null
  readonly label: string
  readonly counterpart_type: string
  readonly counterpart_id: number
  readonly counterpart_name: string
}

/** Each segment's relationships as seen from it. One from a segment to itself is listed once. */
function readRelationshipEntries(
  projectId: number,
  segments: readonly PlanningSegment[],
  relationships: readonly SegmentRelationship[],
): ReadonlyMap<number, readonly RelationshipEntry[]> {
  const own = new Set(segments.map(({ id }) => id))
  const nameOf = readDocumentNames(projectId)
  const entries = relationships.flatMap(({ id, type, ...ends }) => {
    const source = { type: ends.source_type, id: ends.source_id }
    const target = { type: ends.target_type, id: ends.target_id }
    const isOwn = (end: End) => end.type === 'segment' && own.has(end.id)
    const isToItself = source.type === target.type && source.id === target.id
    const entry = (direction: RelationshipEntry['direction'], counterpart: End) => ({
      id,
      direction,
      icon: type.icon,
      label: (direction === 'outgoing' ? type.source_label : type.target_label) || type.name,
      counterpart_type: counterpart.type,
      counterpart_id: counterpart.id,
      counterpart_name: nameOf.get(`${counterpart.type}:${counterpart.id}`) ?? 'Unknown',
    })
    return [
      ...(isOwn(source) ? [[source.id, entry('outgoing', target)] as const] : []),
      ...(isOwn(target) && !isToItself ? [[target.id, entry('incoming', source)] as const] : []),
    ]
  })
  return groupPairs(entries)
}

function readDocumentNames(projectId: number): ReadonlyMap<string, string> {
  const namesOf = (kind: 'segment' | 'concept') => {
    const table = kind === 'segment' ? segmentsTable : conceptsTable
    return getDb()
      .select({ id: table.id, name: table.name })
      .from(table)
      .where(and(eq(table.project_id, projectId), isNull(table.deleted_at)))
      .all()
      .map(({ id, name }) => [`${kind}:${id}`, name] as const)
  }
  return new Map([...namesOf('segment'), ...namesOf('concept')])
}

/** The folder's relationships by whom they lead to and what they are called. */
function groupRelationships(
  segments: readonly PlanningSegment[],
  entriesBySegment: ReadonlyMap<number, readonly RelationshipEntry[]>,
) {
  const entries = segments.flatMap(segment =>
    (entriesBySegment.get(segment.id) ?? []).map(entry => ({ segment, entry })),
  )
  const byCounterpart = groupPairs(
    entries.map(each => {
      const { counterpart_type, counterpart_id, label } = each.entry
      return [`${counterpart_type}:${counterpart_id}:${label}`, each] as const
    }),
  )
  const groups = [...byCounterpart].map(([key, members]) => {
    const { entry } = members[0]!
    return {
      key,
      label: entry.label,
      counterpartType: entry.counterpart_type,
      counterpartId: entry.counterpart_id,
      counterpartName: entry.counterpart_name,
      total: members.length,
      segments: members.map(({ segment, entry }) => ({
        segmentId: segment.id,
        segmentName: segment.name,
        relationshipId: entry.id,
        direction: entry.direction,
        label: entry.label,
      })),
    }
  })
  groups.sort((a, b) => compareNames(a.counterpartName, b.counterpartName))
  return { total: entries.length, groups }
}
