/*
 * Updates a folder optimistically: the new fields are shown in the cache first, then the request
 * is sent, and its answer either confirms them or has them taken back. A counter per folder tells
 * whether an answer belongs to the latest change. Confirmed values go into the folder's own cache
 * entry and the project's file list, and a changed colour also into the cached documents.
 */
import { refreshAfter } from '@pages/foundation/data/changes/refresh-after'
import { documentKeys } from '@pages/foundation/data/documents/document-keys'
import { changeProjectFiles } from '@pages/foundation/data/files/project-files'
import { folderKeys } from '@pages/foundation/data/folders/folder-keys'
import { pickFields, showFields, takeFieldsBack } from '@pages/foundation/data/optimistic-fields'
import type { WindowApi } from '@pages/foundation/data/window-api'
import { type QueryClient, useMutation, useQueryClient } from '@tanstack/react-query'
import { useRef } from 'react'

export type FolderUpdate = Parameters<WindowApi['updateFolder']>[0]
type SavedFolder = Awaited<ReturnType<WindowApi['updateFolder']>>

const SCREEN_FIELDS = [
  'name',
  'icon',
  'color',
  'banner_mode',
  'banner_image_id',
  'banner_position_x',
  'banner_position_y',
  'banner_image_opacity',
  'banner_image_size',
  'banner_image_blur',
  'banner_image_zoom',
  'exclude_from_word_count',
  'exclude_from_outline',
  'sidebar_section_order',
  'updated_at',
]

/** Changes a folder's fields, which show at once. Of changes that overtake each other the last one counts. */
export function useUpdateFolder() {
  const client = useQueryClient()
  // The number of the latest change by folder id, kept in a ref because it must not cause a
  // render.
  const requests = useRef(new Map<number, number>())
  return useMutation({
    mutationKey: ['updateFolder'],
    mutationFn: (update: FolderUpdate) => window.api.updateFolder(update),
    onMutate: async ({ id, ...fields }) => {
      // Numbered before the `await`, so the numbers follow the order of the calls. If changes 1
      // and 2 of a folder overlap and the answer to 1 comes late, the map holds 2 and that answer
      // is not shown.
      const request = (requests.current.get(id) ?? 0) + 1
      requests.current.set(id, request)
      return { request, shown: await showFields(client, folderKeys.folder(id), fields) }
    },
    onError: (_, { id }, change) => {
      // A later change has its own values on screen, so an older failure must not undo them.
      if (requests.current.get(id) === change?.request) takeFieldsBack(client, change?.shown)
    },
    onSuccess: (saved, update, { request }) => {
      if (requests.current.get(saved.id) === request) showFolder(client, update, saved)
      // Runs for overtaken answers too, since they were stored all the same.
      void refreshAfter(client, 'folderUpdated', {
        projectId: saved.project_id,
        id: saved.id,
        update,
      })
    },
  })
}

function showFolder(client: QueryClient, update: FolderUpdate, saved: SavedFolder) {
  const { id, project_id: projectId } = saved
  // A folder that is not cached stays so, as these fields alone would not make a whole one.
  client.setQueryData<object>(
    folderKeys.folder(id),
    folder => folder && { ...folder, ...pickFields(saved, SCREEN_FIELDS) },
  )
  changeProjectFiles(client, projectId, files => ({
    ...files,
    folders: files.folders.map(folder => (folder.id === id ? { ...folder, ...saved } : folder)),
  }))
  // Tests for the key and not its value, so a colour set to null is passed on as well.
  if ('color' in update) showColorInDocuments(client, saved)
}

type CachedDocument = { readonly folder_id?: number | null } | null | undefined

/** Documents are drawn in the colour of their folder. */
function showColorInDocuments(client: QueryClient, { id, color }: SavedFolder) {
  // `setQueriesData` matches keys by their beginning, and documents of other folders are returned
  // unchanged.
  for (const queryKey of [documentKeys.concept(), documentKeys.segment()]) {
    client.setQueriesData<CachedDocument>({ queryKey }, document =>
      document?.folder_id === id ? { ...document, folderColor: color } : document,
    )
  }
}
