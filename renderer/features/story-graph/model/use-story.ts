/*
 * Joins four project queries into one story for the graph. Each row becomes a node or a link whose
 * key comes from `documentKey`, and links find their nodes through these keys alone. The story
 * stays undefined until all four results are there, and is rebuilt only when one of them changes.
 */
import { type ConceptRow, useConcepts } from '@pages/foundation/data/concepts/concepts'
import { useProjectFiles } from '@pages/foundation/data/files/project-files'
import { useProjectRelationships } from '@pages/foundation/data/relationships/relationships'
import { useStoryGraphMentions } from '@pages/foundation/data/story-graph/story-graph-mentions'
import { toPercentString } from '@pages/foundation/format/numbers'
import { resolveConceptColor } from '@shared/colors/hex-color'
import { documentKey } from '@shared/documents/document-owner'
import { useMemo } from 'react'
import type { LinkSegment, Story, StoryGraphNode } from './story-graph-model'

/** The project's concepts and segments as nodes, its relationships and mentions as links. */
export function useStory(projectId: number) {
  const concepts = useConcepts(projectId)
  const files = useProjectFiles(projectId)
  const relationships = useProjectRelationships(projectId)
  const mentions = useStoryGraphMentions(projectId)
  const { segments, folders } = files.data ?? {}

  const story = useMemo((): Story | undefined => {
    // Empty lists are truthy and pass, so a project without relationships still gets its story.
    if (!concepts.data || !segments || !folders || !relationships.data || !mentions.data) return
    // A segment takes the colour of its folder; one whose folder isn't in the map gets undefined.
    const folderColors = new Map<number | null, string | null>(folders.map(f => [f.id, f.color]))
    const segmentNodes = segments.map(
      ({ id, name, labels, folder_id }): StoryGraphNode => ({
        key: documentKey({ type: 'segment', id }),
        entityType: 'segment',
        id,
        name,
        tags: namesOf(labels),
        color: folderColors.get(folder_id),
      }),
    )
    // The key includes the type of each end, so a concept and a segment with the same id stay
    // apart.
    const related = relationships.data.map(
      (each): LinkSegment => ({
        source: documentKey({ type: each.source_type, id: each.source_id }),
        target: documentKey({ type: each.target_type, id: each.target_id }),
        kind: 'relationship',
        typeName: each.relationshipType.name,
        color: each.relationshipType.color,
      }),
    )
    // Mentions run from segment to concept without exception, so their lines never count as
    // bidirectional.
    const mentioned = mentions.data.map(
      ({ segmentId, conceptId, occurrenceCount }): LinkSegment => ({
        source: documentKey({ type: 'segment', id: segmentId }),
        target: documentKey({ type: 'concept', id: conceptId }),
        kind: 'mention',
        occurrenceCount,
      }),
    )
    // Concepts come before segments, and filtering keeps this order; the arrow keys of the canvas
    // walk through it.
    return {
      nodes: [...concepts.data.map(toConceptNode), ...segmentNodes],
      links: [...related, ...mentioned],
    }
  }, [concepts.data, segments, folders, relationships.data, mentions.data])

  // `failed` is the first failed query itself, in the order listed, or undefined.
  return { story, failed: [concepts, files, relationships, mentions].find(query => query.isError) }
}

function toConceptNode({
  concepts: concept,
  concept_types: type,
  ...row
}: ConceptRow): StoryGraphNode {
  return {
    key: documentKey({ type: 'concept', id: concept.id }),
    entityType: 'concept',
    id: concept.id,
    name: concept.name,
    typeName: type?.name,
    tags: namesOf(row.labels),
    color: resolveConceptColor(concept.color, type?.color),
    imageUrl: row.concept_image?.thumbnail_url,
    imageFocus: [toShare(row.concept_image_position_x), toShare(row.concept_image_position_y)],
  }
}

const namesOf = (labels: ConceptRow['labels']) => labels.map(({ label }) => label.name)

/**
 * A missing position counts as 50, the middle. `parseFloat` ignores a trailing percent sign, and
 * the division gives the share from 0 to 1 that `imageFocus` holds.
 */
const toShare = (stored: string | null) => Number.parseFloat(toPercentString(stored ?? 50)) / 100
