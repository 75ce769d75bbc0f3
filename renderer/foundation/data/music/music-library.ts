/*
 * Joins the writer's songs and those of collections into one list, and holds the mutations that
 * change either. The library is read from two cached queries, tracks and packs, which the
 * mutations refresh by way of refreshAfter. Imports and collection changes also carry a shared
 * mutation key, by which the rest of the interface can tell that the library is busy.
 */
import {
  MAX_DROPPED_MUSIC_FILES,
  type MusicCollection,
  type PackTrack,
} from '@shared/music/music-records'
import {
  skipToken,
  useIsMutating,
  useMutation,
  useQuery,
  useQueryClient,
} from '@tanstack/react-query'
import { useMemo } from 'react'
import { toast } from '../../kit/popups/toast'
import { translate } from '../../texts/translate'
import { refreshAfter } from '../changes/refresh-after'
import { musicKeys } from './music-keys'

export type Song = {
  readonly id: number
  /** What it is called in every workspace. */
  readonly file: string
  readonly title: string
  readonly duration: number | null
  readonly available: boolean
  /** The catalog's record, for a song of a collection. */
  readonly builtin?: PackTrack
}

/** The writer's own songs, then those of installed collections. Reads nothing from the network. */
export function useMusicLibrary() {
  const own = useQuery({
    queryKey: musicKeys.tracks(),
    queryFn: () => window.api.listMusicTracks(),
  })
  const packs = useQuery({
    queryKey: musicKeys.packs(),
    queryFn: () => window.api.listMusicPacks(true),
    // A refetch would drop the catalog that the writer has fetched.
    staleTime: Number.POSITIVE_INFINITY,
  })
  // Taken out of the answer so that the memo below depends on the tracks alone, not on the
  // collections or the error beside them.
  const packTracks = packs.data?.tracks
  // A list that has not arrived counts as empty, so the songs of one query show while the other
  // still loads. The array stays the same object until one of the two lists changes.
  const songs = useMemo(
    (): readonly Song[] => [...(own.data ?? []), ...(packTracks ?? []).map(toSong)],
    [own.data, packTracks],
  )
  return {
    songs,
    collections: packs.data?.collections ?? [],
    catalogError: packs.data?.error ?? null,
    isLoading: own.isLoading || packs.isLoading,
    queries: [own, packs],
  }
}

/**
 * Songs of collections are marked available without a check. The builtin record is what tells them
 * from the writer's own.
 */
function toSong(builtin: PackTrack): Song {
  const { id, file, title, duration } = builtin
  return { id, file, title, duration, available: true, builtin }
}

/**
 * Counts running mutations under the write key, wherever they were started. Fetching the catalog,
 * removing a song and saving a duration carry no such key and do not count.
 */
export const useIsMusicBusy = () => useIsMutating({ mutationKey: musicKeys.write() }) > 0

export function useFetchMusicCatalog() {
  const client = useQueryClient()
  return useMutation({
    mutationFn: () => window.api.listMusicPacks(false),
    onSuccess: packs => {
      // Written straight into the entry that useMusicLibrary reads, because that query asks with
      // true and never goes stale, so it would not pick up the fetched catalog by itself.
      client.setQueryData(musicKeys.packs(), packs)
      return refreshAfter(client, 'musicTracksChanged')
    },
  })
}

/** Removes an installed collection, downloads any other. */
export function useChangeCollection() {
  const client = useQueryClient()
  return useMutation({
    mutationKey: musicKeys.write(),
    // The installed flag of the collection passed in decides the direction, so it has to be
    // current.
    mutationFn: ({ id, installed }: MusicCollection) =>
      installed ? window.api.removeMusicPack(id) : window.api.installMusicPack(id),
    onSuccess: () => refreshAfter(client, 'musicCollectionsChanged'),
  })
}

export function useMusicImport() {
  const client = useQueryClient()
  return useMutation({
    mutationKey: musicKeys.write(),
    // A string names the kind of picker import; an array holds files that were dropped.
    mutationFn: (input: 'files' | 'folder' | readonly File[]) =>
      typeof input === 'string'
        ? window.api.importMusic(input)
        : window.api.importDroppedMusic(input),
    // Reported here, since the panel that started a long import may be closed by then.
    onError: (_, input) => {
      // The count is looked at only after a failure, to choose the message. Exactly
      // MAX_DROPPED_MUSIC_FILES files still get the general one.
      const hasTooMany = typeof input !== 'string' && input.length > MAX_DROPPED_MUSIC_FILES
      toast.error(translate(hasTooMany ? 'music.tooManyFiles' : 'music.couldNotImport'))
    },
    // Songs that were imported before the error are kept.
    onSettled: () => refreshAfter(client, 'musicTracksChanged'),
  })
}

export function useRemoveSong() {
  const client = useQueryClient()
  return useMutation({
    mutationFn: (id: number) => window.api.removeMusicTrack(id),
    onSuccess: () => refreshAfter(client, 'musicTracksChanged'),
    onError: () => toast.error(translate('music.couldNotRemoveTrack')),
  })
}

export function useSaveSongDuration() {
  const client = useQueryClient()
  return useMutation({
    mutationFn: ({ id, seconds }: { id: number; seconds: number }) =>
      window.api.updateMusicDuration(id, seconds),
    onSuccess: () => refreshAfter(client, 'musicTracksChanged'),
  })
}

/**
 * Without an id, skipToken keeps the query from running. Artwork is never refetched for its age,
 * but leaves the cache 15 seconds after its last user is gone.
 */
export const useSongArtwork = (id: number | null) =>
  useQuery({
    queryKey: musicKeys.artwork(id),
    queryFn: id === null ? skipToken : () => window.api.getMusicTrackArtwork(id),
    staleTime: Number.POSITIVE_INFINITY,
    gcTime: 15_000,
  })
