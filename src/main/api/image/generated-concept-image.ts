/*
 * Turns a PNG data URL into an image row, a picture file and a thumbnail, and links them to a
 * concept. The slow work comes first: the data is decoded and written to two draft files beside
 * the final ones. One transaction then reads the concept again, chooses the final names, writes
 * the row and the link, and moves the drafts into place. A picture drawn again for the same
 * concept keeps its row id, so whatever refers to that id shows the new drawing.
 */
import { randomUUID } from 'node:crypto'
import { existsSync, renameSync } from 'node:fs'
import { rm, writeFile } from 'node:fs/promises'
import { type DatabaseReader, inTransaction, type Transaction } from '@main/db/database'
import { makeThumbnail, openPicture, readPictureFacts } from '@main/pictures/picture'
import { now } from '@shared/db/columns'
import { conceptImagesTable, conceptsTable } from '@shared/db/schemas/concept'
import { imagesTable } from '@shared/db/schemas/media'
import { toFileNameWithExtension } from '@shared/storage/file-name'
import { and, eq, isNull, max } from 'drizzle-orm'
import { touchProjectInDatabase } from '../project-activity/touch-project'
import {
  appendFileNameSuffix,
  type ImageFiles,
  type ImageRow,
  nameImageFiles,
  prepareImageFolders,
} from './image-files'

const DATA_URL_PREFIX = 'data:image/png;base64,'
/**
 * Bounds the search for a name: attempts run from 0 to 99, then chooseFiles gives up with an
 * error.
 */
const MAX_NAMES = 100

export type GeneratedConceptImage = {
  readonly projectId: number
  readonly conceptId: number
  readonly dataUrl: string
  readonly fileName: string
  readonly name: string
}

/**
 * Keeps a picture that the program drew for a concept. Drawn again under the same name, it takes the
 * place of the former one.
 */
export async function upsertGeneratedConceptImage(image: GeneratedConceptImage): Promise<ImageRow> {
  const { projectId, dataUrl } = image
  if (!dataUrl.startsWith(DATA_URL_PREFIX)) throw new Error('Invalid PNG data')
  // Fails early for a missing concept, before any decoding or folder is spent on it. The result is
  // not kept, because the concept can change during the awaits below.
  inTransaction(transaction => readConcept(transaction, image))
  const picture = await openPicture(Buffer.from(dataUrl.slice(DATA_URL_PREFIX.length), 'base64'))
  const { format = 'png', width, height } = await readPictureFacts(picture)
  // Encoded anew as PNG, so file_size is the length of these bytes and not of the data that came
  // in.
  const full = await picture.clone().png().toBuffer()
  const facts = { file_size: full.length, mime_type: format, width, height }

  const workspaceFolder = await prepareImageFolders(projectId)
  // The random name keeps two simultaneous drawings apart. Drafts lie in the same folders as the
  // final files, so moving them is a plain rename.
  const drafts = nameImageFiles(workspaceFolder, projectId, `.${randomUUID()}.tmp`)
  try {
    await writeFile(drafts.imagePath, full)
    await writeFile(drafts.thumbnailPath, await makeThumbnail(picture, 'png'))
    // Nothing in this callback awaits, so no other code of this process can take the chosen name
    // between the check and the renames.
    return inTransaction(transaction => {
      const concept = readConcept(transaction, image)
      const { files, existing } = chooseFiles(transaction, workspaceFolder, image)
      const row = writeImageRow(transaction, image, files, facts, existing)
      attachToConcept(transaction, concept, row.id)
      touchProjectInDatabase(projectId, transaction)
      // Last, so that whatever fails before leaves the former picture in its place.
      renameSync(drafts.imagePath, files.imagePath)
      renameSync(drafts.thumbnailPath, files.thumbnailPath)
      return row
    })
  } finally {
    // After a successful rename the drafts are gone already, and force lets rm pass over missing
    // files. After a failure this clears what was written.
    await rm(drafts.imagePath, { force: true })
    await rm(drafts.thumbnailPath, { force: true })
  }
}

type ConceptRow = typeof conceptsTable.$inferSelect

/**
 * A deleted concept, or one of another project, counts as missing and throws.
 */
function readConcept(
  database: DatabaseReader,
  { conceptId, projectId }: GeneratedConceptImage,
): ConceptRow {
  const concept = database
    .select()
    .from(conceptsTable)
    .where(
      and(
        eq(conceptsTable.id, conceptId),
        eq(conceptsTable.project_id, projectId),
        isNull(conceptsTable.deleted_at),
      ),
    )
    .get()
  if (!concept) throw new Error('Concept not found in project')
  return concept
}

/**
 * With existing, its row is updated and its files are replaced; without it, a new row is inserted.
 */
type ChosenFiles = { readonly files: ImageFiles; readonly existing?: ImageRow }

/** The concept's own picture of that name, else the first name that neither a row nor a file has. */
function chooseFiles(
  database: DatabaseReader,
  workspaceFolder: string,
  { projectId, conceptId, fileName }: GeneratedConceptImage,
): ChosenFiles {
  const wanted = toFileNameWithExtension(fileName, 'generated-image', '.png')
  for (let attempt = 0; attempt < MAX_NAMES; attempt += 1) {
    // For concept 7 and harbour.png the tries are harbour.png, harbour-7.png, harbour-7-2.png and
    // so on up to harbour-7-99.png. The empty first suffix survives because ?? replaces just null
    // and undefined.
    const suffix = ['', `-${conceptId}`][attempt] ?? `-${conceptId}-${attempt}`
    const files = nameImageFiles(workspaceFolder, projectId, appendFileNameSuffix(wanted, suffix))
    const owners = readOwners(database, projectId, files.fileName)
    const existing = owners[0]?.image
    // Replacing needs this concept to be the sole owner. A picture shared with another concept, or
    // linked to none, is left alone and the next name is tried.
    if (existing && owners.every(owner => owner.conceptId === conceptId)) return { files, existing }
    // The disk is asked as well, since the file of a deleted image can still lie there without a
    // live row.
    const isFree = !existing && !existsSync(files.imagePath) && !existsSync(files.thumbnailPath)
    if (isFree) return { files }
  }
  throw new Error('Could not allocate a unique generated image filename')
}

/** The live image of that file name, once for each concept that has it. */
function readOwners(database: DatabaseReader, projectId: number, fileName: string) {
  // The left join keeps an image that no concept has, as one row with a null conceptId.
  return database
    .select({ image: imagesTable, conceptId: conceptImagesTable.concept_id })
    .from(imagesTable)
    .leftJoin(conceptImagesTable, eq(conceptImagesTable.image_id, imagesTable.id))
    .where(
      and(
        eq(imagesTable.project_id, projectId),
        eq(imagesTable.file_name, fileName),
        isNull(imagesTable.deleted_at),
      ),
    )
    .all()
}

function writeImageRow(
  transaction: Transaction,
  { projectId, name }: GeneratedConceptImage,
  files: ImageFiles,
  facts: Pick<ImageRow, 'file_size' | 'mime_type' | 'width' | 'height'>,
  existing?: ImageRow,
): ImageRow {
  const values = {
    ...facts,
    name,
    url: files.url,
    thumbnail_url: files.thumbnailUrl,
    file_name: files.fileName,
  }
  if (!existing) {
    const row = { ...values, project_id: projectId }
    return transaction.insert(imagesTable).values(row).returning().get()
  }
  return transaction
    .update(imagesTable)
    .set(values)
    .where(eq(imagesTable.id, existing.id))
    .returning()
    .get()
}

function attachToConcept(transaction: Transaction, concept: ConceptRow, imageId: number): void {
  // Drawing again resets these two values, while the link keeps its place in the order, because
  // the conflict branch sets nothing else.
  const centred = { picture_position_x: '50', picture_position_y: '50' }
  // The maximum is null for a concept without pictures, so the first one gets -1 + 1 = 0; after a
  // highest position of 4 comes 5.
  const last = transaction
    .select({ position: max(conceptImagesTable.position) })
    .from(conceptImagesTable)
    .where(eq(conceptImagesTable.concept_id, concept.id))
    .get()
  transaction
    .insert(conceptImagesTable)
    .values({
      concept_id: concept.id,
      image_id: imageId,
      position: (last?.position ?? -1) + 1,
      ...centred,
    })
    .onConflictDoUpdate({
      target: [conceptImagesTable.concept_id, conceptImagesTable.image_id],
      set: centred,
    })
    .run()
  // A concept that already shows a picture keeps showing it.
  if (concept.displayed_image_id !== null) return
  transaction
    .update(conceptsTable)
    .set({ displayed_image_id: imageId, updated_at: now })
    .where(eq(conceptsTable.id, concept.id))
    .run()
}
