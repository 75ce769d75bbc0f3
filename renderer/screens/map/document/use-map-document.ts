import { mapKeys } from '@pages/foundation/data/maps/map-keys'
import { type ListedMap, type MapRecord, useMap } from '@pages/foundation/data/maps/maps'
import { useQueryClient } from '@tanstack/react-query'
import { useEffect, useState } from 'react'
import type { MapDocument } from './map-document'
import { openMapDocument } from './open-documents'

/** `document` is `undefined` while the map loads, and `null` if its text cannot be read. */
export function useMapDocument({ id, name }: ListedMap) {
  const client = useQueryClient()
  const { data, error, refetch } = useMap(id)
  const isLoaded = data !== undefined
  const [document, setDocument] = useState<MapDocument | null>()

  useEffect(() => {
    if (!isLoaded) return
    // From the cache: a save may have ended since this render.
    const opened = openMapDocument(client.getQueryData<MapRecord>(mapKeys.map(id))!, client)
    setDocument(opened?.document ?? null)
    return opened?.release
  }, [client, id, isLoaded])

  useEffect(() => {
    if (document) document.name = name
  }, [document, name])

  return { document, error, refetch }
}
