/*
 * Routes the requests for a project's images: listing, reading, renaming, adding, downloading and
 * deleting. Images arrive as bytes, as a data URL for a concept, or as files picked in a dialog.
 * The two requests that open a dialog need the shell, which is why the table is built by a
 * function.
 */
import type { Shell } from '@desktop-shell'
import { chooseSavePath } from '@main/api/export/save-dialog'
import { chooseImageFiles } from '@main/api/image/choose-image-files'
import { deleteImage } from '@main/api/image/delete-image'
import { upsertGeneratedConceptImage } from '@main/api/image/generated-concept-image'
import {
  exportImageToFile,
  getImageDownloadInfo,
  getImageSaveFilters,
  readImageData,
} from '@main/api/image/image-bytes'
import { getProjectImageLabels, getProjectImages } from '@main/api/image/list-images'
import { saveImageBytes } from '@main/api/image/save-image-bytes'
import { saveImages } from '@main/api/image/save-image-files'
import { updateImage } from '@main/api/image/update-image'
import { checked } from '@main/ipc/handler-table'
import { dialogTexts } from '@main/language-packs/interface-texts'
import { z } from 'zod'
import { bytesSchema, positiveIdSchema } from './arguments'
import { undoable } from './undoable'

/**
 * Zero, negatives and fractions are all refused with the same message.
 */
const imageIdSchema = z.int('Invalid image id').min(1, 'Invalid image id')

/**
 * Both names may be left out here, unlike in the schema for generated images below, which requires
 * them.
 */
const newImageSchema = z.object({
  projectId: positiveIdSchema,
  bytes: bytesSchema,
  fileName: z.string().optional(),
  name: z.string().optional(),
})

const generatedImageSchema = z.object({
  projectId: positiveIdSchema,
  conceptId: positiveIdSchema,
  dataUrl: z.string(),
  fileName: z.string(),
  name: z.string(),
})

/**
 * Opening the image dialog takes just the project id from the page; the files come from the
 * dialog, whose result is awaited and then passed to saveImages.
 */
export const createImageIpcHandlers = (shell: Shell) => ({
  getProjectImages: checked([positiveIdSchema], getProjectImages),
  getProjectImageLabels: checked([positiveIdSchema], getProjectImageLabels),
  readImageData: checked([imageIdSchema], readImageData),
  updateImage: checked([imageIdSchema, z.object({ name: z.string().optional() })], updateImage),
  upsertGeneratedConceptImage: checked([generatedImageSchema], upsertGeneratedConceptImage),
  saveImageBytes: checked([newImageSchema], saveImageBytes),
  openImageDialog: checked([positiveIdSchema], async projectId =>
    saveImages(await chooseImageFiles(shell, null), projectId),
  ),
  downloadImage: checked([imageIdSchema], id => downloadImage(shell, id)),
  deleteImage: checked([imageIdSchema], deleteImage, undoable),
})

/** The path that was written, or null when the writer changed their mind. */
async function downloadImage(shell: Shell, id: number): Promise<string | null> {
  // The image is looked up before the dialog opens, so a failing lookup never asks for a path.
  const { fileName, mimeType } = getImageDownloadInfo(id)
  const filters = getImageSaveFilters(mimeType, fileName)
  const path = await chooseSavePath(shell, {
    title: dialogTexts().downloadImage,
    fileName,
    filters,
  })
  // A null path short-circuits: nothing is exported and null is the answer. Otherwise the result
  // of the export is returned.
  return path && exportImageToFile(id, path)
}
