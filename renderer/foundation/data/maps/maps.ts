import { type QueryClient, useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { refreshAfter } from '../changes/refresh-after'
import type { Id } from '../keys-under'
import type { WindowApi } from '../window-api'
import { mapKeys } from './map-keys'

export type MapRecord = Awaited<ReturnType<WindowApi['getMapById']>>
export type ListedMap = Awaited<ReturnType<WindowApi['getMaps']>>[number]

export const useMaps = (projectId: Id) =>
  useQuery({
    queryKey: mapKeys.maps(projectId),
    queryFn: () => window.api.getMaps(projectId!),
    enabled: Boolean(projectId),
  })

/**
 * The record contains the land as images of many megabytes, so it is patched rather than refetched, and soon removed
 * from the cache.
 */
export const useMap = (mapId: number) =>
  useQuery({
    queryKey: mapKeys.map(mapId),
    queryFn: () => window.api.getMapById(mapId),
    staleTime: Infinity,
    gcTime: 10_000,
  })

export const useMapPins = (mapId: number) =>
  useQuery({ queryKey: mapKeys.mapPins(mapId), queryFn: () => window.api.getMapPins(mapId) })

/** The parts of the text that was stored last, with their indexes. */
let stored = { mapId: 0, places: new Map<string, number>() }

/**
 * Stores a map's text, which contains its land as images. Parts that the main process has from the last save are sent
 * as indexes only. A plain function, because a map's last save may run after its screen was unmounted.
 */
export async function storeMapText(client: QueryClient, id: number, pieces: readonly string[]) {
  const editor_state = pieces.join('')
  const { places } = stored.mapId === id ? stored : { places: new Map<string, number>() }
  const send = (known: ReadonlyMap<string, number>) =>
    window.api.storeMapText(
      id,
      pieces.map(piece => known.get(piece) ?? piece),
      editor_state.length,
    )
  const answer = (await send(places)) ?? (await send(new Map()))
  stored = { mapId: id, places: new Map(pieces.map((piece, at) => [piece, at])) }
  const { updated_at } = answer!
  client.setQueryData<MapRecord>(
    mapKeys.map(id),
    map => map && { ...map, editor_state, updated_at },
  )
}

function useMapListMutation<Change, Result>(
  projectId: number,
  mutationFn: (change: Change) => Promise<Result>,
) {
  const client = useQueryClient()
  return useMutation({
    mutationFn,
    onSuccess: () => refreshAfter(client, 'mapListChanged', { projectId }),
  })
}

export const useCreateMap = (project_id: number) =>
  useMapListMutation(project_id, (map: { name: string; editor_state: string }) =>
    window.api.createMap({ project_id, ...map }),
  )

/** Screens take a map's name from the list. */
export const useRenameMap = (projectId: number) =>
  useMapListMutation(projectId, ({ id, name }: { id: number; name: string }) =>
    window.api.updateMap(id, { name }),
  )

export const useDeleteMap = (projectId: number) =>
  useMapListMutation(projectId, (id: number) => window.api.deleteMap(id))

/** Stores a picture of a region among its concept's images, in place of an earlier one. */
export async function saveRegionConceptImage(
  client: QueryClient,
  image: Parameters<WindowApi['upsertGeneratedConceptImage']>[0],
) {
  await window.api.upsertGeneratedConceptImage(image)
  await refreshAfter(client, 'regionImageSaved', {
    projectId: image.projectId,
    id: image.conceptId,
  })
}
