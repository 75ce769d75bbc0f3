/*
 * Gathers a card for each live concept that a segment is related to. Relationships are first
 * turned into pairs of segment and concept, then the distinct concepts are read in chunks into one
 * map of cards, and last the pairs are matched with that map and grouped by segment. The current
 * names are fetched once before the first chunk, so the excerpts of one call share one set of
 * names.
 */
import { setImmediate as giveWay } from 'node:timers/promises'
import { getCurrentNames } from '@main/api/entity-links/current-names'
import { getDb } from '@main/db/database'
import { isOneOf } from '@main/db/json-list'
import { isDisplayedImage } from '@main/db/live-rows'
import { chunksOf } from '@main/utils/chunks'
import { resolveConceptColor } from '@shared/colors/hex-color'
import type { CurrentNames } from '@shared/content/entity-mentions'
import { excerptOfConcept } from '@shared/content/excerpt'
import { conceptsTable, entityTypesTable } from '@shared/db/schemas/concept'
import { imagesTable } from '@shared/db/schemas/media'
import { groupPairs } from '@shared/utils/group-pairs'
import { and, eq, isNull } from 'drizzle-orm'
import type { SegmentRelationship } from './segment-relationships'

const CARDS_AT_ONCE = 200

type ConceptCard = ReturnType<typeof readConceptCards>[number]

export type RelatedConcept = ConceptCard & {
  readonly relationship_id: number
  readonly relationship_type_id: number
  readonly relationship_name: string
  readonly relationship_icon: string | null
  readonly relationship_color: string | null
}

/** The live concepts that each segment is related to. Two relationships to one concept list it once. */
export async function getRelatedConceptsBySegment(
  projectId: number,
  relationships: readonly SegmentRelationship[],
): Promise<ReadonlyMap<number, readonly RelatedConcept[]>> {
  const links = relationships.flatMap(conceptLinksOf)
  const cards = new Map<number, ConceptCard>()
  const names = getCurrentNames(projectId)
  // a book may have thousands, and other requests must not wait for all of them
  for (const ids of chunksOf([...new Set(links.map(link => link.conceptId))], CARDS_AT_ONCE)) {
    for (const card of readConceptCards(projectId, ids, names)) cards.set(card.id, card)
    // Lets waiting events run before the next chunk: 450 concepts are read as 200, 200 and 50,
    // with a pause after each.
    await giveWay()
  }
  const listed = new Set<string>()
  const related = links.flatMap(({ segmentId, conceptId, relationship }) => {
    const card = cards.get(conceptId)
    const key = `${segmentId}:${conceptId}`
    // No card means that the concept is deleted or belongs to another project. For a repeated pair
    // the first relationship wins, so its type is the one shown.
    if (!card || listed.has(key)) return []
    listed.add(key)
    return [[segmentId, { ...relationship, ...card }] as const]
  })
  return groupPairs(related)
}

/**
 * Relies on at least one end being a segment, which the query behind SegmentRelationship ensures.
 * Equal types therefore mean two segments, and those are listed elsewhere. With unequal types the
 * end that is not the segment is taken as the concept, whichever way the relationship points.
 */
function conceptLinksOf({ id, type, ...ends }: SegmentRelationship) {
  const { source_type, source_id, target_type, target_id } = ends
  if (source_type === target_type) return []
  const isOutgoing = source_type === 'segment'
  const relationship = {
    relationship_id: id,
    relationship_type_id: type.id,
    relationship_name: type.name,
    relationship_icon: type.icon,
    relationship_color: type.color,
  }
  return [
    {
      segmentId: isOutgoing ? source_id : target_id,
      conceptId: isOutgoing ? target_id : source_id,
      relationship,
    },
  ]
}

/** Only concepts that are shown are read: an excerpt means parsing the document. */
function readConceptCards(projectId: number, conceptIds: readonly number[], names: CurrentNames) {
  // The left joins keep a concept that has no type or no displayed image, with null in those
  // fields. An icon of its own goes before that of its type. The description is used for the
  // excerpt and then dropped from the card.
  return getDb()
    .select({
      id: conceptsTable.id,
      name: conceptsTable.name,
      description: conceptsTable.description,
      icon: conceptsTable.icon,
      color: conceptsTable.color,
      image_position_x: conceptsTable.picture_position_x,
      image_position_y: conceptsTable.picture_position_y,
      typeIcon: entityTypesTable.icon,
      typeColor: entityTypesTable.color,
      image_url: imagesTable.thumbnail_url,
    })
    .from(conceptsTable)
    .leftJoin(entityTypesTable, eq(entityTypesTable.id, conceptsTable.type_id))
    .leftJoin(imagesTable, isDisplayedImage)
    .where(
      and(
        eq(conceptsTable.project_id, projectId),
        isNull(conceptsTable.deleted_at),
        isOneOf(conceptsTable.id, conceptIds),
      ),
    )
    .all()
    .map(({ description, icon, color, typeIcon, typeColor, ...card }) => ({
      ...card,
      excerpt: excerptOfConcept(description, names),
      icon: icon ?? typeIcon,
      type_color: resolveConceptColor(color, typeColor),
      inherited_type_color: typeColor,
    }))
}
