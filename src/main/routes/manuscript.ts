/*
 * Connects requests about manuscripts, their covers and their entries to the functions that read
 * or change them. Simple arguments are described in place, while the larger inputs use schemas
 * kept with the manuscript functions, so a new field for a cover or an entry has to be allowed
 * there first. Deleting a manuscript or an entry also passes `undoable`; clearing a cover does
 * not.
 */
import { deleteManuscriptEntry, updateManuscriptEntry } from '@main/api/manuscript/change-entry'
import {
  createManuscript,
  deleteManuscript,
  updateManuscript,
} from '@main/api/manuscript/change-manuscript'
import {
  clearManuscriptCover,
  getManuscriptCover,
  setManuscriptCover,
  updateManuscriptCoverPlacement,
} from '@main/api/manuscript/cover'
import { createManuscriptEntry } from '@main/api/manuscript/create-entry'
import { getManuscriptContent } from '@main/api/manuscript/get-entries'
import { getManuscriptById, getManuscripts } from '@main/api/manuscript/get-manuscript'
import {
  coverInput,
  coverPlacementInput,
  createManuscriptEntryInput,
  entryOrderInput,
  updateManuscriptEntryInput,
  updateManuscriptInput,
} from '@main/api/manuscript/inputs'
import { reorderManuscriptEntries } from '@main/api/manuscript/reorder-entries'
import { createTableOfContents } from '@main/api/manuscript/table-of-contents'
import { checked } from '@main/ipc/handler-table'
import { z } from 'zod'
import { positiveIdSchema } from './arguments'
import { undoable } from './undoable'

/**
 * Schemas match arguments by position, so their order must follow the parameters of the function
 * beside them. In `createManuscript` the third argument may be null or missing, but the fourth may
 * only be missing: null there is refused. The last ID of `reorderManuscriptEntries` follows the
 * same rule, and when it is present it must be a valid ID.
 */
export const manuscriptIpcHandlers = {
  createTableOfContents: checked([positiveIdSchema], createTableOfContents),
  getManuscripts: checked([positiveIdSchema], getManuscripts),
  getManuscriptById: checked([positiveIdSchema], getManuscriptById),
  getManuscriptContent: checked([positiveIdSchema], getManuscriptContent),
  createManuscript: checked(
    [positiveIdSchema, z.string(), z.string().nullish(), z.string().optional()],
    createManuscript,
  ),
  updateManuscript: checked([positiveIdSchema, updateManuscriptInput], updateManuscript),
  deleteManuscript: checked([positiveIdSchema], deleteManuscript, undoable),
  getManuscriptCover: checked([positiveIdSchema], getManuscriptCover),
  setManuscriptCover: checked([positiveIdSchema, coverInput], setManuscriptCover),
  updateManuscriptCoverPlacement: checked(
    [positiveIdSchema, coverPlacementInput],
    updateManuscriptCoverPlacement,
  ),
  clearManuscriptCover: checked([positiveIdSchema], clearManuscriptCover),
  createManuscriptEntry: checked([createManuscriptEntryInput], createManuscriptEntry),
  updateManuscriptEntry: checked(
    [positiveIdSchema, updateManuscriptEntryInput],
    updateManuscriptEntry,
  ),
  deleteManuscriptEntry: checked([positiveIdSchema], deleteManuscriptEntry, undoable),
  reorderManuscriptEntries: checked(
    [positiveIdSchema, entryOrderInput, positiveIdSchema.optional()],
    reorderManuscriptEntries,
  ),
}
