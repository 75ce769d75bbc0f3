import { type DatabaseReader, getDb } from '@main/db/database'
import { isOneOf } from '@main/db/json-list'
import { resolveConceptColor } from '@shared/colors/hex-color'
import { conceptAliasesTable, conceptsTable, entityTypesTable } from '@shared/db/schemas/concept'
import { imagesTable } from '@shared/db/schemas/media'
import { segmentsTable } from '@shared/db/schemas/segment'
import { clamp } from '@shared/utils/clamp'
import { and, asc, eq, isNull } from 'drizzle-orm'

export type MentionSearchResult = ReturnType<typeof searchMentionEntities>[number]

type Candidate = {
  readonly type: 'concept' | 'segment'
  readonly id: number
  readonly name: string
  readonly score: number
}

const MAX_LIMIT = 100
const NO_MATCH = 3

/** Letters with and without accents sort as one, as in an index of names. */
const byName = new Intl.Collator(undefined, { sensitivity: 'base' })

/** The concepts and segments whose names hold the typed letters, the closest first. */
export function searchMentionEntities(projectId: number, query: string, limit = 20) {
  const database = getDb()
  const wanted = query.trim()
  const best = [
    ...scoreConcepts(database, projectId, wanted),
    ...scoreSegments(database, projectId, wanted),
  ]
    .filter(({ score }) => score !== NO_MATCH)
    .sort((a, b) => a.score - b.score || byName.compare(a.name, b.name))
    .slice(0, clamp(limit, 1, MAX_LIMIT))
  const conceptIds = best.filter(({ type }) => type === 'concept').map(({ id }) => id)
  const concepts = readConcepts(database, projectId, conceptIds)
  return best.flatMap(({ type, id, name }) =>
    type === 'concept'
      ? (concepts.get(id) ?? [])
      : { type, id, name, icon: null, typeName: null, typeColor: null },
  )
}

/** SQLite folds ASCII letters only, so names are compared here. */
export function foldMentionText(text: string): string {
  return text.normalize('NFC').toLowerCase()
}

/** How close a name comes to what was typed: equal, beginning with it, holding it, or not at all. */
export function computeMentionScore(name: string, query: string): number {
  const wanted = foldMentionText(query)
  const folded = foldMentionText(name)
  if (!wanted) return 1000
  if (folded === wanted) return 0
  if (folded.startsWith(wanted)) return 1
  return folded.includes(wanted) ? 2 : NO_MATCH
}

/** A concept comes as close as the closest of its names. */
function scoreConcepts(database: DatabaseReader, projectId: number, wanted: string): Candidate[] {
  const isLive = and(eq(conceptsTable.project_id, projectId), isNull(conceptsTable.deleted_at))
  const aliases = database
    .select({ id: conceptAliasesTable.concept_id, name: conceptAliasesTable.name })
    .from(conceptAliasesTable)
    .innerJoin(conceptsTable, eq(conceptsTable.id, conceptAliasesTable.concept_id))
    .where(and(isLive, isNull(conceptAliasesTable.deleted_at)))
    .all()
  const aliasScores = new Map<number, number>()
  for (const { id, name } of aliases) {
    const score = computeMentionScore(name, wanted)
    aliasScores.set(id, Math.min(score, aliasScores.get(id) ?? score))
  }
  return database
    .select({ id: conceptsTable.id, name: conceptsTable.name })
    .from(conceptsTable)
    .where(isLive)
    .all()
    .map(({ id, name }) => {
      const score = computeMentionScore(name, wanted)
      return { type: 'concept', id, name, score: Math.min(score, aliasScores.get(id) ?? score) }
    })
}

function scoreSegments(database: DatabaseReader, projectId: number, wanted: string): Candidate[] {
  return database
    .select({ id: segmentsTable.id, name: segmentsTable.name })
    .from(segmentsTable)
    .where(and(eq(segmentsTable.project_id, projectId), isNull(segmentsTable.deleted_at)))
    .all()
    .map(({ id, name }) => ({
      type: 'segment',
      id,
      name,
      score: computeMentionScore(name, wanted),
    }))
}

function readConcepts(database: DatabaseReader, projectId: number, ids: readonly number[]) {
  const aliases = readAliases(database, ids)
  const rows = database
    .select({
      id: conceptsTable.id,
      name: conceptsTable.name,
      icon: conceptsTable.icon,
      color: conceptsTable.color,
      imagePositionX: conceptsTable.picture_position_x,
      imagePositionY: conceptsTable.picture_position_y,
      type: entityTypesTable,
      image: imagesTable,
    })
    .from(conceptsTable)
    .leftJoin(entityTypesTable, eq(entityTypesTable.id, conceptsTable.type_id))
    .leftJoin(
      imagesTable,
      and(
        eq(imagesTable.id, conceptsTable.displayed_image_id),
        eq(imagesTable.project_id, projectId),
        isNull(imagesTable.deleted_at),
      ),
    )
    .where(isOneOf(conceptsTable.id, ids))
    .all()
  const concepts = rows.map(({ color, type, image, ...concept }) => ({
    ...concept,
    type: 'concept' as const,
    icon: concept.icon ?? type?.icon ?? null,
    typeName: type?.name ?? null,
    imageUrl: image && (image.thumbnail_url || image.url),
    typeColor: resolveConceptColor(color, type?.color),
    inheritedTypeColor: type?.color ?? null,
    aliases: aliases
      .filter(alias => alias.concept_id === concept.id)
      .map(({ id, name, position }) => ({ id, name, position })),
  }))
  return new Map(concepts.map(concept => [concept.id, concept]))
}

function readAliases(database: DatabaseReader, conceptIds: readonly number[]) {
  const { concept_id, id, name, position, deleted_at } = conceptAliasesTable
  return database
    .select({ concept_id, id, name, position })
    .from(conceptAliasesTable)
    .where(and(isOneOf(concept_id, conceptIds), isNull(deleted_at)))
    .orderBy(asc(position), asc(id))
    .all()
}
