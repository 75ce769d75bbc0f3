/*
 * Gathers what a copy states about its document apart from the text, as headings with finished
 * lines of plain text. Control starts at `readMetadata`, which picks the sections by kind of
 * document and hands the id to one small reader per section; these query the database
 * synchronously and turn rows into sentences. Links are read from either end through `readLinks`,
 * and relationships through `readRelationships`; both return raw rows, so the queueing code uses
 * them too, to find documents that name one another. The queries order by row id, so unchanged
 * rows give the same lines in the same order.
 */
import { getAttributes } from '@main/api/attribute/get-attributes'
import { getCurrentNames } from '@main/api/entity-links/current-names'
import { getDb } from '@main/db/database'
import type { Calendar } from '@shared/calendar/calendar'
import { formatDateRange, toDateRangeValue } from '@shared/concepts/date-values'
import type { DocumentKind } from '@shared/content/rich-content'
import { conceptAliasesTable } from '@shared/db/schemas/concept'
import { entityNotesJunctionTable, noteEditorAnchorsTable } from '@shared/db/schemas/note'
import {
  relationshipAttributesTable,
  relationshipsTable,
  relationshipTypesTable,
} from '@shared/db/schemas/relationship'
import { entityLinksTable } from '@shared/db/schemas/search'
import type { DocumentOwner } from '@shared/documents/document-owner'
import { and, eq, isNull, or } from 'drizzle-orm'
import { entityNameById } from './documents'
import type { QueueItem } from './queue'

export type MetadataSection = { readonly heading: string; readonly items: readonly string[] }

type LinkEnd = Pick<QueueItem, 'projectId' | 'entityType' | 'entityId'>

/** What a copy says about its document besides the text. Empty sections are left out. */
export function readMetadata(item: QueueItem, getCalendar: () => Calendar): MetadataSection[] {
  const { entityType, entityId: id } = item
  // For other kinds this is `false`, and spreading `false` below adds nothing.
  const concept = entityType === 'concept' && {
    Aliases: aliases(id),
    Attributes: attributes(id, getCalendar),
    Relationships: relationships(id),
  }
  // The order of the keys is the order of the headings in the copy. A note gets only its usage, so
  // links that start in a note are not listed there.
  const sections =
    entityType === 'note'
      ? { 'Used In': noteUsage(item) }
      : { ...concept, References: references(item) }
  return Object.entries<string[] | undefined>(sections).flatMap(([heading, items]) =>
    items?.length ? [{ heading, items }] : [],
  )
}

/**
 * `end` says which side of the link the document is on: 'source' finds the links going out of it,
 * 'target' those pointing at it.
 */
export function readLinks(end: 'source' | 'target', { projectId, entityType, entityId }: LinkEnd) {
  const links = entityLinksTable
  const isEnd =
    end === 'source'
      ? and(eq(links.source_type, entityType), eq(links.source_id, entityId))
      : and(eq(links.target_type, entityType), eq(links.target_id, entityId))
  return getDb()
    .select()
    .from(links)
    .where(and(eq(links.project_id, projectId), isEnd))
    .orderBy(links.id)
    .all()
}

/** What mentions in the text may read. A copy is out of date once one of these has changed. */
export function readMentionedNames(item: QueueItem) {
  const links = readLinks('source', item)
  const idsOf = (kind: DocumentKind) =>
    links.filter(link => link.target_type === kind).map(link => link.target_id)
  // Only concepts and segments are looked up by their current names; links to other kinds don't
  // count here.
  const ids = { concept: idsOf('concept'), segment: idsOf('segment') }
  if (ids.concept.length + ids.segment.length === 0) return []
  return Object.values(getCurrentNames(item.projectId, ids)).flatMap(names => Object.values(names))
}

const named = (kind: string, id: number) => `${kind}: ${entityNameById(kind, id)}`

const pair = ({ key, value }: { readonly key: string; readonly value: string }) =>
  `${key}: ${value}`

function references(item: QueueItem): string[] {
  // A single link gets no count: 1 gives an empty text, 3 gives " (3 times)".
  const times = (count: number) => (count > 1 ? ` (${count} times)` : '')
  // its pictures are in the copy itself
  const links = readLinks('source', item).filter(link => link.target_type !== 'image')
  return [
    ...links.map(
      link => `Links to ${named(link.target_type, link.target_id)}${times(link.occurrence_count)}`,
    ),
    ...readLinks('target', item).map(
      link =>
        `Referenced by ${named(link.source_type, link.source_id)}${times(link.occurrence_count)}`,
    ),
  ]
}

function aliases(conceptId: number): string[] {
  const table = conceptAliasesTable
  return getDb()
    .select()
    .from(table)
    .where(and(eq(table.concept_id, conceptId), isNull(table.deleted_at)))
    .orderBy(table.id)
    .all()
    .map(({ name }) => name)
}

/**
 * The calendar is passed as a function and called only for a date, so a concept without dates
 * doesn't load it. Attributes whose value is empty or blank are dropped, and with none left the
 * whole section goes.
 */
function attributes(conceptId: number, getCalendar: () => Calendar): string[] {
  return getAttributes('concept', conceptId)
    .toSorted((a, b) => a.id - b.id)
    .map(({ key, value, ...attribute }) => ({
      key,
      // A date has columns of its own.
      value:
        attribute.attribute_type === 'date'
          ? formatDateRange(toDateRangeValue(attribute), getCalendar())
          : value,
    }))
    .flatMap(({ key, value }) => (value?.trim() ? [pair({ key, value })] : []))
}

/**
 * Text that already ends a sentence stays as it is: "Notes: Briefly." gets no second stop,
 * "Attributes: Since: 1204" gets one.
 */
const withFullStop = (text: string) => (/[.!?…]$/.test(text) ? text : `${text}.`)

/** With their types. */
export function readRelationships({ type, id }: DocumentOwner) {
  const table = relationshipsTable
  const isSource = and(eq(table.source_type, type), eq(table.source_id, id))
  const isTarget = and(eq(table.target_type, type), eq(table.target_id, id))
  // The left join keeps a relationship that has no type row; its `type` is then null. One that
  // ties a document to itself matches both ends but is still a single row.
  return getDb()
    .select({ row: table, type: relationshipTypesTable })
    .from(table)
    .leftJoin(relationshipTypesTable, eq(relationshipTypesTable.id, table.type_id))
    .where(and(or(isSource, isTarget), isNull(table.deleted_at)))
    .orderBy(table.id)
    .all()
}

function relationships(conceptId: number): string[] {
  return readRelationships({ type: 'concept', id: conceptId }).map(({ row, type }) => {
    // One row is told from two sides. With the labels "Belongs to" and "Owns", the source's page
    // reads "Mirabel -> Corbin: Belongs to" and the target's "Corbin -> Mirabel: Owns".
    const isOutgoing = row.source_type === 'concept' && row.source_id === conceptId
    // An empty label counts as missing, so it falls back to the name of the type, and without a
    // type to "Related to".
    const label =
      (isOutgoing ? type?.source_label : type?.target_label) || type?.name || 'Related to'
    const source = entityNameById(row.source_type, row.source_id)
    const target = entityNameById(row.target_type, row.target_id)
    // The label says what the concept of the page is to the other.
    const ends = isOutgoing ? `${source} -> ${target}` : `${target} -> ${source}`
    const values = relationshipAttributes(row.id).join(', ')
    const sentences = [
      `${ends}: ${label} (${type?.name || 'Relationship'}).`,
      row.notes && withFullStop(`Notes: ${row.notes.trim()}`),
      values && withFullStop(`Attributes: ${values}`),
    ]
    // Missing notes and an empty list of attributes are falsy here and leave no gap between the
    // sentences.
    return sentences.filter(Boolean).join(' ')
  })
}

function relationshipAttributes(relationshipId: number): string[] {
  const table = relationshipAttributesTable
  return getDb()
    .select()
    .from(table)
    .where(and(eq(table.relationship_id, relationshipId), isNull(table.deleted_at)))
    .orderBy(table.id)
    .all()
    .map(pair)
}

/**
 * Three ways in which a note can be tied to something, in this order: linked to it as a whole,
 * anchored at a place in it, or mentioned in its text. The selected words are quoted only if the
 * anchor has any.
 */
function noteUsage(item: QueueItem): string[] {
  const [links, anchors] = [entityNotesJunctionTable, noteEditorAnchorsTable]
  const linked = getDb()
    .select()
    .from(links)
    .where(eq(links.note_id, item.entityId))
    .orderBy(links.id)
    .all()
  const anchored = getDb()
    .select()
    .from(anchors)
    .where(eq(anchors.note_id, item.entityId))
    .orderBy(anchors.id)
    .all()
  return [
    ...linked.map(link => `Linked to ${named(link.entity_type, link.entity_id)}`),
    ...anchored.map(
      ({ owner_type, owner_id, anchor_type, selected_text }) =>
        `Anchored in ${named(owner_type, owner_id)} (${anchor_type})${selected_text ? `: "${selected_text}"` : ''}`,
    ),
    ...readLinks('target', item).map(
      link => `Mentioned by ${named(link.source_type, link.source_id)}`,
    ),
  ]
}
