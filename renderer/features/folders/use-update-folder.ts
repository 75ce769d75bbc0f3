import { changeProjectFiles } from '@pages/foundation/data/files/project-files'
import { markStale } from '@pages/foundation/data/mark-stale'
import { pickFields, showFields, takeFieldsBack } from '@pages/foundation/data/optimistic-fields'
import { queryKeys } from '@pages/foundation/data/query-keys'
import { invalidateWritingProgressQueries } from '@pages/foundation/data/stale-queries'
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
  const requests = useRef(new Map<number, number>())
  return useMutation({
    mutationKey: ['updateFolder'],
    mutationFn: (update: FolderUpdate) => window.api.updateFolder(update),
    onMutate: async ({ id, ...fields }) => {
      const request = (requests.current.get(id) ?? 0) + 1
      requests.current.set(id, request)
      return { request, shown: await showFields(client, queryKeys.folder(id), fields) }
    },
    onError: (_, { id }, change) => {
      if (requests.current.get(id) === change?.request) takeFieldsBack(client, change?.shown)
    },
    onSuccess: (saved, update, { request }) => {
      void markStale(client, [queryKeys.entityDisplay()])
      if (requests.current.get(saved.id) === request) showFolder(client, update, saved)
    },
  })
}

function showFolder(client: QueryClient, update: FolderUpdate, saved: SavedFolder) {
  const { id, project_id: projectId } = saved
  client.setQueryData<object>(
    queryKeys.folder(id),
    folder => folder && { ...folder, ...pickFields(saved, SCREEN_FIELDS) },
  )
  changeProjectFiles(client, projectId, files => ({
    ...files,
    folders: files.folders.map(folder => (folder.id === id ? { ...folder, ...saved } : folder)),
  }))
  const changes = (...names: (keyof FolderUpdate)[]) => names.some(name => name in update)
  if (changes('color')) showColorInDocuments(client, saved)
  if (changes('banner_image_id')) {
    void client.invalidateQueries({ queryKey: queryKeys.folder(id), exact: true })
  }
  if (changes('exclude_from_word_count')) void invalidateWritingProgressQueries(client, projectId)
  if (changes('name', 'icon', 'color', 'exclude_from_word_count', 'exclude_from_outline')) {
    void markStale(client, [queryKeys.segmentGraph()])
  }
}

type CachedDocument = { readonly folder_id?: number | null } | null | undefined

/** Documents wear the colour of their folder. */
function showColorInDocuments(client: QueryClient, { id, color, project_id }: SavedFolder) {
  for (const queryKey of [queryKeys.concept(), queryKeys.segment()]) {
    client.setQueriesData<CachedDocument>({ queryKey }, document =>
      document?.folder_id === id ? { ...document, folderColor: color } : document,
    )
  }
  void markStale(client, [
    queryKeys.conceptDates(project_id),
    queryKeys.segmentOverlapSuggestions(project_id),
    queryKeys.backlinks(project_id),
    queryKeys.mentionConnections(project_id),
  ])
}
