import { getDb } from '@main/db/database'
import { isOneOf } from '@main/db/json-list'
import { isLiveConceptOf, isLiveSegmentOf } from '@main/db/live-rows'
import {
  type CurrentNames,
  currentMentionLabel,
  getEntityMentionLabel,
  mentionsIn,
  relabelMentions,
} from '@shared/content/entity-mentions'
import type { DocumentKind } from '@shared/content/rich-content'
import { conceptAliasesTable, conceptsTable } from '@shared/db/schemas/concept'
import { segmentsTable } from '@shared/db/schemas/segment'
import { and, eq, isNull } from 'drizzle-orm'

type Ids = Readonly<Record<DocumentKind, readonly number[]>>

/** What mentions read today, of the whole project or of some documents: a text keeps the names of the day it was written. */
export function getCurrentNames(projectId: number, ids?: Ids): CurrentNames {
  const concepts = getDb()
    .select({ id: conceptsTable.id, name: conceptsTable.name })
    .from(conceptsTable)
    .where(and(isLiveConceptOf(projectId), ids && isOneOf(conceptsTable.id, ids.concept)))
    .all()
  const segments = getDb()
    .select({ id: segmentsTable.id, name: segmentsTable.name })
    .from(segmentsTable)
    .where(and(isLiveSegmentOf(projectId), ids && isOneOf(segmentsTable.id, ids.segment)))
    .all()
  const { id, name, concept_id, deleted_at } = conceptAliasesTable
  const aliases = getDb()
    .select({ id, name })
    .from(conceptAliasesTable)
    .innerJoin(conceptsTable, eq(conceptsTable.id, concept_id))
    .where(
      and(
        eq(conceptsTable.project_id, projectId),
        isNull(deleted_at),
        ids && isOneOf(concept_id, ids.concept),
      ),
    )
    .all()
  return {
    concept: byId(concepts),
    segment: byId(segments),
    alias: byId(aliases),
  }
}

const byId = (rows: readonly { readonly id: number; readonly name: string }[]) =>
  Object.fromEntries(rows.map(({ id, name }) => [id, name]))

/**
 * The document as it reads today, for everything that is made from a text. It runs with every save, so
 * it reads the mentioned names only, and copies no document that reads as it is stored.
 */
export function withCurrentNames<Document>(projectId: number, document: Document): Document {
  const mentions = mentionsIn(document)
  if (mentions.length === 0) return document
  const idsOf = (kind: DocumentKind) =>
    mentions.filter(({ entityType }) => entityType === kind).map(({ entityId }) => Number(entityId))
  const names = getCurrentNames(projectId, { concept: idsOf('concept'), segment: idsOf('segment') })
  const isCurrent = mentions.every(
    mention => currentMentionLabel(mention, names) === getEntityMentionLabel(mention),
  )
  return isCurrent
    ? document
    : relabelMentions(document, mention => currentMentionLabel(mention, names))
}
