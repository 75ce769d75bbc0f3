import { musicKeys } from '../music/music-keys'
import { onlineKeys } from '../online/online-keys'
import type { ChangeRows } from './change-rows'

export const serviceChanges = {
  /** The main process also sends the profile by itself, as at the start. */
  accountRequestEnded: () => [onlineKeys.onlineStatus()],
  languagePacksChanged: () => [onlineKeys.installedLanguages(), onlineKeys.availableLanguages()],
  musicCollectionsChanged: () => [musicKeys.packs()],
  musicPlaylistsChanged: () => [musicKeys.playlists()],
  musicTracksChanged: () => [musicKeys.tracks(), musicKeys.playlists()],
} satisfies ChangeRows
