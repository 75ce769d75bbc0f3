import { skipToken, useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { toast } from '../../kit/popups/toast'
import { translate } from '../../texts/translate'
import { refreshAfter } from '../changes/refresh-after'
import { musicKeys } from './music-keys'

/** The workspace's playlists, with the covers that this project chose. */
export const useMusicPlaylists = (projectId: number | null) =>
  useQuery({
    queryKey: musicKeys.playlists(projectId),
    queryFn: projectId === null ? skipToken : () => window.api.listMusicPlaylists(projectId),
  })

/** A write counts as done once the playlists have been read again. */
function usePlaylistWrite<Input, Result>(mutationFn: (input: Input) => Promise<Result>) {
  const client = useQueryClient()
  return useMutation({
    mutationKey: musicKeys.write(),
    mutationFn,
    onSuccess: () => refreshAfter(client, 'musicPlaylistsChanged'),
    onError: () => toast.error(translate('music.couldNotChangePlaylist')),
  })
}

export const useCreatePlaylist = () =>
  usePlaylistWrite((name: string) => window.api.createMusicPlaylist(name))

export const useRenamePlaylist = (id: number) =>
  usePlaylistWrite((name: string) => window.api.renameMusicPlaylist(id, name))

export const useRemovePlaylist = () =>
  usePlaylistWrite((id: number) => window.api.removeMusicPlaylist(id))

export const useSetPlaylistTracks = () =>
  usePlaylistWrite(({ id, tracks }: { id: number; tracks: readonly number[] }) =>
    window.api.setMusicPlaylistTracks(id, tracks),
  )

/** For a playlist or a collection; the other id is null. A null image restores the default. */
export const useSetListCover = (
  projectId: number,
  playlistId: number | null,
  packId: string | null,
) =>
  usePlaylistWrite((imageId: number | null) =>
    window.api.setMusicPlaylistImage(projectId, playlistId, packId, imageId),
  )
