/*
 * Copies the rows that hang on a concept or segment to a duplicate that already has an id. Labels
 * and attributes are handled alike for both kinds, then each kind copies its own pictures and
 * dates, and a concept its names and sidebar settings too. Labels, pictures and dates themselves
 * may be shared, in which case only the row that ties them to the document is copied. Where copied
 * rows refer to one another, the map from old to new ids redirects them. All of it runs in the
 * caller's transaction.
 */
import type { Transaction } from '@main/db/database'
import { isOneOf } from '@main/db/json-list'
import {
  attributesTable,
  conceptAliasesTable,
  conceptImagesTable,
  conceptSidebarVisibilityTable,
} from '@shared/db/schemas/concept'
import { entityLabelsJunctionTable, labelsTable } from '@shared/db/schemas/label'
import { imagesTable } from '@shared/db/schemas/media'
import { segmentImagesTable } from '@shared/db/schemas/segment'
import {
  conceptDatesTable,
  relativeDateAttributesTable,
  timelineDateConceptsTable,
  timelineDateSegmentsTable,
} from '@shared/db/schemas/timeline'
import type { DocumentOwner } from '@shared/documents/document-owner'
import { and, eq, inArray, isNull } from 'drizzle-orm'
import { copyRows } from './copy-row'

/**
 * Gives a copied document the labels, pictures, attributes, names and dates of its source. What lies in
 * the trash stays with the source, and so does what others say of it: relationships and notes.
 */
export function copyBelongings(
  transaction: Transaction,
  source: DocumentOwner,
  copyId: number,
): void {
  copyLabels(transaction, source, copyId)
  copyAttributes(transaction, source, copyId)
  if (source.type === 'segment') copyOfSegment(transaction, source.id, copyId)
  else copyOfConcept(transaction, source.id, copyId)
}

function copyLabels(transaction: Transaction, { type, id }: DocumentOwner, copyId: number): void {
  const { entity_type, entity_id, label_id } = entityLabelsJunctionTable
  // Not run by itself: it becomes a subquery of the copy's condition. The junction row is judged
  // by its label, so a label in the trash is not passed on.
  const live = transaction
    .select({ id: labelsTable.id })
    .from(labelsTable)
    .where(isNull(labelsTable.deleted_at))
  const isCopied = and(eq(entity_type, type), eq(entity_id, id), inArray(label_id, live))
  copyRows(transaction, entityLabelsJunctionTable, isCopied, { entity_id: copyId })
}

/** A date that counts from another date of the same document counts, in the copy, from the copied one. */
function copyAttributes(
  transaction: Transaction,
  { type, id }: DocumentOwner,
  copyId: number,
): void {
  const { entity_type, entity_id, deleted_at } = attributesTable
  const isCopied = and(eq(entity_type, type), eq(entity_id, id), isNull(deleted_at))
  // Maps each source attribute to its copy, and has to be complete before the relative dates can
  // be redirected.
  const copies = copyRows(transaction, attributesTable, isCopied, { entity_id: copyId })
  // Chosen by attribute_id among the copied ones, so the lookup of the new attribute_id always
  // succeeds. The date counted from may lie elsewhere: if attributes 4 and 5 became 9 and 10, a
  // row "5 from 4" becomes "10 from 9", while "5 from 7" becomes "10 from 7".
  const relativeDates = transaction
    .select()
    .from(relativeDateAttributesTable)
    .where(isOneOf(relativeDateAttributesTable.attribute_id, [...copies.keys()]))
    .all()
    .map(date => ({
      ...date,
      attribute_id: copies.get(date.attribute_id)!,
      source_attribute_id: copies.get(date.source_attribute_id) ?? date.source_attribute_id,
    }))
  for (const date of relativeDates) {
    transaction.insert(relativeDateAttributesTable).values(date).run()
  }
}

function copyOfSegment(transaction: Transaction, id: number, copyId: number): void {
  const { segment_id, image_id } = segmentImagesTable
  const isCopied = and(eq(segment_id, id), inArray(image_id, liveImages(transaction)))
  copyRows(transaction, segmentImagesTable, isCopied, { segment_id: copyId })
  // A segment is only tied to dates. The copy is tied to the same ones, at the same positions, and
  // no date is duplicated.
  const links = timelineDateSegmentsTable
  const dates = transaction
    .select({ date_id: links.date_id, position: links.position })
    .from(links)
    .where(and(eq(links.segment_id, id), inArray(links.date_id, liveDates(transaction))))
    .all()
  for (const date of dates) {
    transaction
      .insert(links)
      .values({ ...date, segment_id: copyId })
      .run()
  }
}

function copyOfConcept(transaction: Transaction, id: number, copyId: number): void {
  const changes = { concept_id: copyId }
  // Visibility has no trash to heed here, so the concept alone decides.
  const isOwnRow = eq(conceptSidebarVisibilityTable.concept_id, id)
  copyRows(transaction, conceptSidebarVisibilityTable, isOwnRow, changes)
  const { concept_id, image_id } = conceptImagesTable
  const isShownImage = and(eq(concept_id, id), inArray(image_id, liveImages(transaction)))
  copyRows(transaction, conceptImagesTable, isShownImage, changes)
  const isLiveName = and(
    eq(conceptAliasesTable.concept_id, id),
    isNull(conceptAliasesTable.deleted_at),
  )
  copyRows(transaction, conceptAliasesTable, isLiveName, changes)
  const isLiveDate = and(eq(conceptDatesTable.concept_id, id), isNull(conceptDatesTable.deleted_at))
  // Must come before the timeline links below, which need to know the new ids of the concept's own
  // dates.
  const copiedDates = copyRows(transaction, conceptDatesTable, isLiveDate, changes)
  const links = timelineDateConceptsTable
  const dates = transaction
    .select({ date_id: links.date_id, position: links.position })
    .from(links)
    .where(and(eq(links.concept_id, id), inArray(links.date_id, liveDates(transaction))))
    .all()
  // If the concept's date 3 was copied as 8, the copy is tied to 8. A date that was not copied,
  // being another concept's, is absent from the map and stays shared.
  for (const { date_id, position } of dates) {
    transaction
      .insert(links)
      .values({ ...changes, date_id: copiedDates.get(date_id) ?? date_id, position })
      .run()
  }
}

/**
 * A subquery for use within a condition; the ids are never loaded into memory.
 */
const liveImages = (transaction: Transaction) =>
  transaction.select({ id: imagesTable.id }).from(imagesTable).where(isNull(imagesTable.deleted_at))

/**
 * Covers the dates of all concepts, not just of the one being copied, since a document may be tied
 * to a date that another concept owns.
 */
const liveDates = (transaction: Transaction) =>
  transaction
    .select({ id: conceptDatesTable.id })
    .from(conceptDatesTable)
    .where(isNull(conceptDatesTable.deleted_at))
