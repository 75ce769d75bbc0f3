/*
 * Keeps the pictures in a concept's gallery together with the one image that the concept displays.
 * Entries have a position, and displayed_image_id on the concept names the displayed picture, so
 * adding and removing must keep the two in step. The first picture added is displayed, and when
 * the displayed one is removed, the first live picture left takes over. An unknown concept makes
 * these functions throw.
 */
import { type DatabaseReader, inTransaction, type Transaction } from '@main/db/database'
import { conceptImagesTable, conceptsTable } from '@shared/db/schemas/concept'
import { imagesTable } from '@shared/db/schemas/media'
import { and, eq, isNull, max } from 'drizzle-orm'
import { touchProjectInDatabase } from '../project-activity/touch-project'

/** Puts a picture last in a concept's gallery. The first one becomes the displayed image. */
export function addConceptImage(conceptId: number, imageId: number) {
  return inTransaction(transaction => {
    const concept = readConcept(transaction, conceptId)
    // The highest position is null for an empty gallery, so the first picture gets -1 + 1 = 0;
    // after a highest position of 4 the next gets 5. Gaps left by removed pictures are not filled.
    const last = transaction
      .select({ position: max(conceptImagesTable.position) })
      .from(conceptImagesTable)
      .where(eq(conceptImagesTable.concept_id, conceptId))
      .get()
    const entry = transaction
      .insert(conceptImagesTable)
      .values({ concept_id: conceptId, image_id: imageId, position: (last?.position ?? -1) + 1 })
      .returning()
      .get()
    if (concept.displayed_image_id === null) display(transaction, conceptId, imageId)
    touchProjectInDatabase(concept.project_id, transaction)
    return entry
  })
}

export function removeConceptImage(conceptId: number, imageId: number): void {
  inTransaction(transaction => {
    const concept = readConcept(transaction, conceptId)
    transaction.delete(conceptImagesTable).where(isEntry(conceptId, imageId)).run()
    if (concept.displayed_image_id === imageId) {
      // The entry is deleted before this search, so the removed picture can't be chosen again.
      // With no live picture left, the concept displays none.
      display(transaction, conceptId, findFirstImage(transaction, conceptId))
    }
    touchProjectInDatabase(concept.project_id, transaction)
  })
}

/** Makes the gallery hold exactly these pictures. Those that stay keep their place and their framing. */
export function setConceptImages(conceptId: number, imageIds: readonly number[]): void {
  inTransaction(transaction => {
    // Read once, before any change, so both loops compare with the gallery as it was. With 1, 2, 3
    // attached and 3, 4, 4 asked for, 1 and 2 are removed and 4 is added once, behind 3. The order
    // of imageIds thus doesn't move pictures that stay.
    const attached = transaction
      .select()
      .from(conceptImagesTable)
      .where(eq(conceptImagesTable.concept_id, conceptId))
      .all()
      .map(entry => entry.image_id)
    for (const id of attached) if (!imageIds.includes(id)) removeConceptImage(conceptId, id)
    for (const id of new Set(imageIds)) if (!attached.includes(id)) addConceptImage(conceptId, id)
    // Read again, because the loops above may have changed the displayed image. If it is not among
    // the wanted pictures, the first wanted one takes its place, or none when the list is empty.
    const { displayed_image_id } = readConcept(transaction, conceptId)
    if (!imageIds.some(id => id === displayed_image_id)) {
      display(transaction, conceptId, imageIds[0] ?? null)
    }
  })
}

/** Stores which part of a picture the concept's frames show. */
export function updateConceptImagePosition(
  conceptId: number,
  imageId: number,
  x: string,
  y: string,
): void {
  inTransaction(transaction => {
    const concept = readConcept(transaction, conceptId)
    // A picture that is not in the gallery matches no row, and nothing is stored for it.
    transaction
      .update(conceptImagesTable)
      .set({ picture_position_x: x, picture_position_y: y })
      .where(isEntry(conceptId, imageId))
      .run()
    touchProjectInDatabase(concept.project_id, transaction)
  })
}

function readConcept(database: DatabaseReader, id: number) {
  const { project_id, displayed_image_id } = conceptsTable
  const concept = database
    .select({ project_id, displayed_image_id })
    .from(conceptsTable)
    .where(eq(conceptsTable.id, id))
    .get()
  if (!concept) throw new Error('Concept not found')
  return concept
}

function findFirstImage(database: DatabaseReader, conceptId: number): number | null {
  // Entries of deleted images may still stand in the gallery, so the join passes them over. The
  // entry id settles the order where two positions are equal.
  const first = database
    .select({ id: imagesTable.id })
    .from(conceptImagesTable)
    .innerJoin(imagesTable, eq(imagesTable.id, conceptImagesTable.image_id))
    .where(and(eq(conceptImagesTable.concept_id, conceptId), isNull(imagesTable.deleted_at)))
    .orderBy(conceptImagesTable.position, conceptImagesTable.id)
    .get()
  return first?.id ?? null
}

function display(transaction: Transaction, conceptId: number, imageId: number | null): void {
  transaction
    .update(conceptsTable)
    .set({ displayed_image_id: imageId })
    .where(eq(conceptsTable.id, conceptId))
    .run()
}

/**
 * Matches by picture and not by entry id, so a picture that stood in the gallery twice would have
 * both entries changed or removed.
 */
const isEntry = (conceptId: number, imageId: number) =>
  and(eq(conceptImagesTable.concept_id, conceptId), eq(conceptImagesTable.image_id, imageId))
