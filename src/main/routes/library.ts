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
import type { CanvasImageDrop } from '@main/api/library/canvas-placement'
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

/** The operations check their arguments themselves, in sentences for the writer. */
export const createLibraryIpcHandlers = (shell: Shell) => ({
  getLibraryOrganization,
  placeProject,
  createShelf,
  renameShelf,
  renameDefaultShelf,
  deleteShelf,
  reorderShelves,
  setShelfGaps,
  createSeries,
  renameSeries,
  deleteSeries,
  setProjectSeries,
  moveSeriesToShelf,
  getCanvasImages,
  addCanvasImage,
  updateCanvasImage,
  bringCanvasImageToFront,
  removeCanvasImage,
  uploadCanvasImages: withSender(async ({ sender }, projectId: number, drop: CanvasImageDrop) => {
    // Paths come from the writer's choice in our own dialog, never from a page.
    const filePaths = await chooseImageFiles(shell, shell.windowOf(sender))
    return filePaths.length > 0 ? uploadCanvasImages(projectId, filePaths, drop) : []
  }),
  getOverviewBackground: () => getOverviewBackground(),
  updateOverviewBackground: checked([backgroundChangeSchema], updateOverviewBackground),
})
