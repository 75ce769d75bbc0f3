import { type Id, keysUnder } from '../keys-under'

export const musicKeys = {
  tracks: keysUnder('music-tracks'),
  packs: keysUnder('music-packs'),
  playlists: keysUnder<[projectId: Id]>('music-playlists'),
  artwork: keysUnder<[songId: Id]>('music-track-artwork'),
  /** The mutation key of every write that makes the library busy. */
  write: keysUnder('music-write'),
}
