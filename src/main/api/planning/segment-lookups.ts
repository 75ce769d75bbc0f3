/*
 * Collects what a plan shows beside its segments into one set of maps by segment id, and sums up
 * the tasks among them. Relationships are passed in rather than read here, so the lists of related
 * concepts and segments rest on the same rows as the caller's count. The task figures need those
 * details and so come second.
 */
import { groupPairs } from '@shared/utils/group-pairs'
import type { SegmentDetails } from './planning-graph'
import { getRelatedConceptsBySegment } from './related-concepts'
import { getDateCounts, getPlanningLabelsBySegment, getSegmentGraphImages } from './segment-details'
import { getRelatedSegmentsBySegment, type SegmentRelationship } from './segment-relationships'
import { getPlanningNotes } from './segment-tasks'

/** Everything that a plan shows beside its segments: a few reads for all of them together. */
export async function readSegmentDetails(
  projectId: number,
  segmentIds: readonly number[],
  relationships: readonly SegmentRelationship[],
): Promise<SegmentDetails> {
  const tasks = getPlanningNotes(segmentIds)
  return {
    tasks: groupPairs(tasks.map(task => [task.segment_id, task])),
    labels: getPlanningLabelsBySegment(segmentIds),
    relatedConcepts: await getRelatedConceptsBySegment(projectId, relationships),
    relatedSegments: getRelatedSegmentsBySegment(segmentIds, relationships),
    images: getSegmentGraphImages(projectId, segmentIds),
    dateCounts: getDateCounts(segmentIds),
  }
}

type PlannedSegment = { readonly id: number; readonly name: string }

/** How much is done, segment by segment and in all. */
export function countTasks(segments: readonly PlannedSegment[], { tasks }: SegmentDetails) {
  // A segment without notes still gets a group, with a total of 0. A note on two segments stands
  // in both groups and so counts twice in the sums.
  const groups = segments.map(({ id, name }) => {
    const notes = tasks.get(id) ?? []
    const completed = notes.filter(note => note.completed).length
    return { segmentId: id, segmentName: name, total: notes.length, completed, notes }
  })
  return {
    total: groups.reduce((sum, { total }) => sum + total, 0),
    completed: groups.reduce((sum, { completed }) => sum + completed, 0),
    groups,
  }
}
