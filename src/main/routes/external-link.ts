/*
 * Routes the requests about a project's external links and their previews. Creating and updating
 * share one set of editable fields, and deletion is additionally marked with undoable.
 */
import {
  createExternalLink,
  deleteExternalLink,
  getProjectExternalLinks,
  syncProjectExternalLinks,
  updateExternalLink,
} from '@main/api/external-link/external-links'
import {
  getExternalLinkPicture,
  getExternalLinkPreviewMetadata,
} from '@main/api/external-link/link-preview'
import { checked } from '@main/ipc/handler-table'
import { z } from 'zod'
import { positiveIdSchema } from './arguments'
import { undoable } from './undoable'

/**
 * An update may leave out any field. Title and note also accept null, whereas the address must be
 * a string when present.
 */
const linkChangesSchema = z.object({
  url: z.string().optional(),
  title: z.string().nullish(),
  note: z.string().nullish(),
})

/**
 * Creation extends the shared fields and replaces the optional address with a required one; {
 * projectId: 1, url: '' } still passes the schema.
 */
export const externalLinkIpcHandlers = {
  createExternalLink: checked(
    [
      linkChangesSchema.extend({
        projectId: positiveIdSchema,
        url: z.string(),
        keepsTitle: z.boolean().optional(),
      }),
    ],
    createExternalLink,
  ),
  getProjectExternalLinks: checked([positiveIdSchema], getProjectExternalLinks),
  updateExternalLink: checked([positiveIdSchema, linkChangesSchema], updateExternalLink),
  deleteExternalLink: checked([positiveIdSchema], deleteExternalLink, undoable),
  syncProjectExternalLinks: checked([positiveIdSchema], syncProjectExternalLinks),
  getExternalLinkPreview: checked([z.string()], getExternalLinkPreviewMetadata),
  getExternalLinkPicture: checked([z.string()], getExternalLinkPicture),
}
