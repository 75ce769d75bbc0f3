import { useQuery } from '@tanstack/react-query'
import { preloadDividerMarks } from '../../documents/divider-marks'
import { folderKeys } from './folder-keys'

/** A folder as it is stored now; the dividers of its description can be drawn at once. */
export const useFolder = (folderId: number) =>
  useQuery({
    queryKey: folderKeys.folder(folderId),
    queryFn: async () => {
      const folder = await window.api.getFolderById(folderId)
      await preloadDividerMarks(folder.description)
      return folder
    },
  })

export type FolderRecord = NonNullable<ReturnType<typeof useFolder>['data']>

/** The tree below a folder, with the words and beginnings of its segments. */
export const useFolderPlanning = (folderId: number) =>
  useQuery({
    queryKey: folderKeys.segmentGraphOfFolder(folderId),
    queryFn: () => window.api.getFolderPlanning(folderId),
  })
