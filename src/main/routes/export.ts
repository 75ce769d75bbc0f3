/*
 * Checks what pages send for export and hands it to the savers and picture readers. The savers
 * also need the shell, so their handlers wrap it in, while the picture functions take the checked
 * argument directly. Cover and image arguments fail with the messages that the picture module
 * defines.
 */
import type { Shell } from '@desktop-shell'
import { exportEpub, exportPdfFromHtml, saveExportFile } from '@main/api/export/save-documents'
import { checked } from '@main/ipc/handler-table'
import {
  COVER_FAILURE,
  findUnreadableImages,
  IMAGE_FAILURE,
  readEpubImage,
  readPublicationImageAsDataUrl,
  renderEpubCover,
} from '@main/pictures/publication-images'
import { COVER_PLACEMENT_BOUNDS } from '@shared/manuscript/cover'
import { EXPORT_FILE_TYPES, type ExportFileKind } from '@shared/storage/export-file'
import { z } from 'zod'
import { bytesSchema } from './arguments'

/**
 * An array of pieces mixes text with pictures, as in ['Before', { picture: '...' }, 'After'].
 */
const pieceSchema = z.union([z.string(), z.object({ picture: z.string() })])

/**
 * Kinds are read from the keys of EXPORT_FILE_TYPES, so a kind added there is accepted here too.
 * The cast is needed because Object.keys is typed as string[].
 */
const saveExportFileSchema = z.object({
  kind: z.enum(Object.keys(EXPORT_FILE_TYPES) as ExportFileKind[]),
  fileName: z.string().max(1000),
  contents: z.union([z.string(), bytesSchema, z.array(pieceSchema)]),
})

/**
 * Both bounds are inclusive, and NaN is refused with the same message.
 */
const coverNumber = ([min, max]: readonly [number, number]) =>
  z.number(COVER_FAILURE).min(min, COVER_FAILURE).max(max, COVER_FAILURE)

const coverSchema = z.object(
  {
    source: z.string(COVER_FAILURE),
    focalX: coverNumber(COVER_PLACEMENT_BOUNDS.focalX),
    focalY: coverNumber(COVER_PLACEMENT_BOUNDS.focalY),
    zoom: coverNumber(COVER_PLACEMENT_BOUNDS.zoom),
  },
  COVER_FAILURE,
)

/**
 * An empty array is refused before any saver runs; the bytes themselves are not examined here.
 */
const epubSchema = z.object({
  data: z.custom<Uint8Array>(
    value => value instanceof Uint8Array && value.length > 0,
    'Invalid EPUB export data',
  ),
  defaultFileName: z.string(),
})

const inchesSchema = z.object({ width: z.number().positive(), height: z.number().positive() })

/**
 * The page size may be missing at either level, but a given one needs both a width and a height
 * above zero.
 */
const printSchema = z.object({
  title: z.string(),
  defaultFileName: z.string().optional(),
  html: z.string(),
  options: z.object({ pageSize: inchesSchema.optional() }).optional(),
})

/** The savers return the path that was written, or null when the writer cancels. */
export const createExportIpcHandlers = (shell: Shell) => ({
  saveExportFile: checked([saveExportFileSchema], file => saveExportFile(shell, file)),
  renderEpubCover: checked([coverSchema], renderEpubCover),
  readPublicationImageAsDataUrl: checked([z.string(IMAGE_FAILURE)], readPublicationImageAsDataUrl),
  readEpubImage: checked([z.string(IMAGE_FAILURE)], readEpubImage),
  findUnreadableImages: checked([z.array(z.string()).readonly()], findUnreadableImages),
  exportEpub: checked([epubSchema], file => exportEpub(shell, file)),
  exportPdfFromHtml: checked([printSchema], request => exportPdfFromHtml(shell, request)),
})
