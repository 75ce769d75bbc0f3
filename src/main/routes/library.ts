/*
 * Builds the request handlers for shelves, series, project placement, canvas images and the
 * overview background. Arguments are matched against schemas, with error texts that name the thing
 * at fault, before the library functions get them. Deletions of shelves, series and canvas images
 * also pass `undoable`. The shell is needed for one request only, the image upload, which opens a
 * file dialog for the window that asked.
 */
import type { Shell } from '@desktop-shell'
import { chooseImageFiles } from '@main/api/image/choose-image-files'
import {
  addCanvasImage,
  bringCanvasImageToFront,
  getCanvasImages,
  removeCanvasImage,
  updateCanvasImage,
  uploadCanvasImages,
} from '@main/api/library/canvas-images'
import { canvasImageChangeSchema, canvasImageDropSchema } from '@main/api/library/canvas-placement'
import { getLibraryOrganization } from '@main/api/library/organization'
import {
  backgroundChangeSchema,
  getOverviewBackground,
  updateOverviewBackground,
} from '@main/api/library/overview-background'
import { placeProject } from '@main/api/library/place-project'
import {
  createSeries,
  deleteSeries,
  moveSeriesToShelf,
  renameSeries,
  setProjectSeries,
} from '@main/api/library/series'
import { setShelfGaps } from '@main/api/library/shelf-gaps'
import {
  createShelf,
  deleteShelf,
  renameDefaultShelf,
  renameShelf,
  reorderShelves,
} from '@main/api/library/shelves'
import { checked, withSender } from '@main/ipc/handler-table'
import { MAX_LIBRARY_NAME_LENGTH } from '@shared/library/library-rules'
import { z } from 'zod'
import { namedIdSchema, uniqueIdsSchema } from './arguments'
import { undoable } from './undoable'

/**
 * Limits one `setShelfGaps` request: 8 gaps pass, 9 are refused.
 */
const MAX_GAP_CHANGES = 8

const projectIdSchema = namedIdSchema('Project')
const shelfIdSchema = namedIdSchema('Shelf')
const seriesIdSchema = namedIdSchema('Series')
const placementIdSchema = namedIdSchema('Canvas image')

/**
 * Trimming comes before the length checks, so a name of spaces shrinks to nothing and fails `min`,
 * and spaces at the ends do not count towards the maximum. Wrong type, empty and too long all give
 * the same message.
 */
function nameSchema(label: string) {
  const message = `${label} name must contain 1 to ${MAX_LIBRARY_NAME_LENGTH} characters.`
  return z.string(message).trim().min(1, message).max(MAX_LIBRARY_NAME_LENGTH, message)
}

/**
 * The defaults turn a missing `shelfId` or `target` into null, so `placeProject` needs to tell
 * apart only a value and null. For example, `{ projectId: 5 }` becomes `{ projectId: 5, shelfId:
 * null, target: null }`. A target must carry both its project and a side.
 */
const placementSchema = z.object(
  {
    projectId: projectIdSchema,
    shelfId: shelfIdSchema.nullable().default(null),
    target: z
      .object({
        projectId: namedIdSchema('Target project'),
        side: z.enum(['before', 'after'], 'Placement side must be before or after.'),
      })
      .nullable()
      .default(null),
  },
  'Project placement is required.',
)

const gapsMessage = 'Shelf gaps must be a short list of book spacings.'
/**
 * An empty list is refused as well as one that is too long. `z.number` turns away NaN and
 * Infinity, but a gap may be zero, negative or a fraction.
 */
const gapsSchema = z
  .array(
    z.object({
      gapBefore: z.number('Shelf gap must be a finite number.'),
      projectId: projectIdSchema,
    }),
    gapsMessage,
  )
  .min(1, gapsMessage)
  .max(MAX_GAP_CHANGES, gapsMessage)
  .readonly()

/**
 * The functions listed without `checked` take their place in the table as they are. Where a schema
 * ends in `nullable()`, as for the shelf in `moveSeriesToShelf`, null must be sent outright,
 * because a missing argument is refused.
 */
export const createLibraryIpcHandlers = (shell: Shell) => ({
  getLibraryOrganization,
  placeProject: checked([placementSchema], placeProject),
  createShelf: checked([nameSchema('Shelf')], createShelf),
  renameShelf: checked([shelfIdSchema, nameSchema('Shelf')], renameShelf),
  renameDefaultShelf: checked([nameSchema('Shelf')], renameDefaultShelf),
  deleteShelf: checked([shelfIdSchema], deleteShelf, undoable),
  reorderShelves: checked(
    [uniqueIdsSchema('Shelf order must contain unique IDs.')],
    reorderShelves,
  ),
  setShelfGaps: checked([gapsSchema], setShelfGaps),
  createSeries: checked([nameSchema('Series'), projectIdSchema.nullish()], createSeries),
  renameSeries: checked([seriesIdSchema, nameSchema('Series')], renameSeries),
  deleteSeries: checked([seriesIdSchema], deleteSeries, undoable),
  setProjectSeries: checked([projectIdSchema, seriesIdSchema.nullable()], setProjectSeries),
  moveSeriesToShelf: checked([seriesIdSchema, shelfIdSchema.nullable()], moveSeriesToShelf),
  getCanvasImages,
  addCanvasImage: checked([namedIdSchema('Image'), canvasImageDropSchema], addCanvasImage),
  updateCanvasImage: checked([placementIdSchema, canvasImageChangeSchema], updateCanvasImage),
  bringCanvasImageToFront: checked([placementIdSchema], bringCanvasImageToFront),
  removeCanvasImage: checked([placementIdSchema], removeCanvasImage, undoable),
  uploadCanvasImages: withSender(
    [projectIdSchema, canvasImageDropSchema],
    async ({ sender }, projectId, drop) => {
      // Paths come from the writer's choice in our own dialog, never from a page.
      const filePaths = await chooseImageFiles(shell, shell.windowOf(sender))
      // When no file was chosen the answer is an empty list, and `uploadCanvasImages` is not
      // called at all.
      return filePaths.length > 0 ? uploadCanvasImages(projectId, filePaths, drop) : []
    },
  ),
  // The arrow drops whatever arguments come with the request, so `getOverviewBackground` is called
  // with none.
  getOverviewBackground: () => getOverviewBackground(),
  updateOverviewBackground: checked([backgroundChangeSchema], updateOverviewBackground),
})
