/*
 * Serves the requests that save pictures as PNG files, and the one that reads a graph image as a
 * data URL. The plain PNG requests share one schema and differ in what they give `createPngSaver`,
 * while an SVG has its own saver and may carry a size.
 */
import type { Shell } from '@desktop-shell'
import { createPngSaver, saveGraphSvgAsPng } from '@main/api/export/save-png'
import { checked } from '@main/ipc/handler-table'
import { readGraphImageAsDataUrl } from '@main/pictures/publication-images'
import { z } from 'zod'

const pngSchema = z.object({
  dataUrl: z.string('Invalid PNG data'),
  defaultFileName: z.string().optional(),
})

/**
 * A side that is not a number becomes undefined instead of failing the request, so a width of
 * '300' counts as no width.
 */
const sideSchema = z.number().optional().catch(undefined)
const svgSchema = pngSchema.extend({
  dataUrl: z.string('Invalid SVG data'),
  width: sideSchema,
  height: sideSchema,
})

/** The savers return the path that was written, or null when the writer cancels. */
export const createShareSnippetIpcHandlers = (shell: Shell) => ({
  saveShareSnippetPng: checked(
    [pngSchema],
    createPngSaver(shell, 'saveShareSnippet', 'larkspine-snippet'),
  ),
  saveMapPng: checked([pngSchema], createPngSaver(shell, 'saveMap', 'larkspine-map')),
  saveGraphPng: checked([pngSchema], createPngSaver(shell, 'saveConceptGraph', 'concept-graph')),
  readGraphImageAsDataUrl: checked(
    [z.object({ href: z.string().nullish() })],
    readGraphImageAsDataUrl,
  ),
  saveGraphSvgAsPng: checked([svgSchema], request => saveGraphSvgAsPng(shell, request)),
})
