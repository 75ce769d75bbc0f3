/*
 * Reads the names that concepts, segments and aliases have now and puts them into the mentions of
 * a document. The mentions are collected first, then one query for each kind fetches the names,
 * and the document is relabelled only if a label differs. The queries exist in two prepared sets,
 * one for a whole project and one for given ids.
 */
import { type DatabaseReader, getDb } from '@main/db/database'
import { preparedQuery } from '@main/db/prepared-query'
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
import { and, eq, isNull, type SQL, type SQLWrapper, sql } from 'drizzle-orm'

type Ids = Readonly<Record<DocumentKind, readonly number[]>>

/**
 * What mentions read today, of the whole project or of some documents: a text keeps the names of the day
 * it was written. Those in the trash keep their names, so that no deletion changes a text.
 */
export const getCurrentNames = (projectId: number, ids?: Ids): CurrentNames =>
  readCurrentNames(getDb(), projectId, ids)

function readCurrentNames(database: DatabaseReader, projectId: number, ids?: Ids): CurrentNames {
  const { concepts, segments, aliases } = ids ? someNames : allNames
  // The ids travel as JSON text, such as '[3,7]'. Without ids these values are undefined, and the
  // queries for a whole project have no placeholder for them.
  const asked = {
    projectId,
    concept: JSON.stringify(ids?.concept),
    segment: JSON.stringify(ids?.segment),
  }
  return {
    concept: byId(concepts(database).all(asked)),
    segment: byId(segments(database).all(asked)),
    alias: byId(aliases(database).all(asked)),
  }
}

/**
 * Concepts and segments are read with those in the trash, but deleted aliases are left out.
 * Aliases are chosen by their concept, so a mentioned concept brings all its remaining ones.
 */
const namesWhere = (isAsked?: (id: SQLWrapper, kind: DocumentKind) => SQL) => ({
  concepts: preparedQuery(database =>
    database
      .select({ id: conceptsTable.id, name: conceptsTable.name })
      .from(conceptsTable)
      .where(and(isOfProject(conceptsTable), isAsked?.(conceptsTable.id, 'concept'))),
  ),
  segments: preparedQuery(database =>
    database
      .select({ id: segmentsTable.id, name: segmentsTable.name })
      .from(segmentsTable)
      .where(and(isOfProject(segmentsTable), isAsked?.(segmentsTable.id, 'segment'))),
  ),
  aliases: preparedQuery(database =>
    database
      .select({ id: conceptAliasesTable.id, name: conceptAliasesTable.name })
      .from(conceptAliasesTable)
      .innerJoin(conceptsTable, eq(conceptsTable.id, conceptAliasesTable.concept_id))
      .where(
        and(
          isOfProject(conceptsTable),
          isNull(conceptAliasesTable.deleted_at),
          isAsked?.(conceptAliasesTable.concept_id, 'concept'),
        ),
      ),
  ),
})

const isOfProject = (table: typeof conceptsTable | typeof segmentsTable) =>
  eq(table.project_id, sql.placeholder('projectId'))

const allNames = namesWhere()
/**
 * A single parameter holds the whole list, so the same prepared statement serves any number of
 * ids. The placeholder is named after the kind and must match the keys of the values passed in.
 */
const someNames = namesWhere(
  (id, kind) => sql`${id} IN (SELECT value FROM json_each(${sql.placeholder(kind)}))`,
)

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
  // A text without mentions costs no query.
  if (mentions.length === 0) return { concept: {}, segment: {}, alias: {} }
  // Mentions may repeat an id, which does no harm inside IN.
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
  // The same object comes back when all labels are current, also when there are no mentions, so
  // callers can't count on getting a copy.
  return isCurrent
    ? document
    : relabelMentions(document, mention => currentMentionLabel(mention, names))
}
