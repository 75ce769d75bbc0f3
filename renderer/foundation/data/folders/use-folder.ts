import { useQuery } from '@tanstack/react-query'
import { preloadDividerMarks } from '../../documents/divider-marks'
import { queryKeys } from '../query-keys'
import { folderGraphQueryKey } from './planning-graphs'

/** A folder as it is stored now; the dividers of its description can be drawn at once. */
export const useFolder = (folderId: number) =>
  useQuery({
    queryKey: queryKeys.folder(folderId),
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
    queryKey: folderGraphQueryKey(folderId),
    queryFn: () => window.api.getFolderPlanning(folderId),
  })
