import { type DatabaseReader, getDb } from '@main/db/database'
import { isOneOf } from '@main/db/json-list'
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

/**
 * What mentions read today, of the whole project or of some documents: a text keeps the names of the day
 * it was written. Those in the trash keep their names, so that no deletion changes a text.
 */
export const getCurrentNames = (projectId: number, ids?: Ids): CurrentNames =>
  readCurrentNames(getDb(), projectId, ids)

function readCurrentNames(database: DatabaseReader, projectId: number, ids?: Ids): CurrentNames {
  const concepts = database
    .select({ id: conceptsTable.id, name: conceptsTable.name })
    .from(conceptsTable)
    .where(
      and(eq(conceptsTable.project_id, projectId), ids && isOneOf(conceptsTable.id, ids.concept)),
    )
    .all()
  const segments = database
    .select({ id: segmentsTable.id, name: segmentsTable.name })
    .from(segmentsTable)
    .where(
      and(eq(segmentsTable.project_id, projectId), ids && isOneOf(segmentsTable.id, ids.segment)),
    )
    .all()
  const { id, name, concept_id, deleted_at } = conceptAliasesTable
  const aliases = database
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

/** The document as it reads today, for everything that is made from a text. */
export const withCurrentNames = <Document>(
  database: DatabaseReader,
  projectId: number,
  document: Document,
): Document => withNames(document, namesMentionedIn(database, projectId, document))

/** It runs with every save, so it reads the mentioned names only. */
export function namesMentionedIn(
  database: DatabaseReader,
  projectId: number,
  document: unknown,
): CurrentNames {
  const mentions = mentionsIn(document)
  if (mentions.length === 0) return { concept: {}, segment: {}, alias: {} }
  const idsOf = (kind: DocumentKind) =>
    mentions.filter(({ entityType }) => entityType === kind).map(({ entityId }) => Number(entityId))
  return readCurrentNames(database, projectId, {
    concept: idsOf('concept'),
    segment: idsOf('segment'),
  })
}

/** Copies no document that reads so already. */
export function withNames<Document>(document: Document, names: CurrentNames): Document {
  const isCurrent = mentionsIn(document).every(
    mention => currentMentionLabel(mention, names) === getEntityMentionLabel(mention),
  )
  return isCurrent
    ? document
    : relabelMentions(document, mention => currentMentionLabel(mention, names))
}
