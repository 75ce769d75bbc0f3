export const AUDIO_SCHEME = 'larkspine-audio'
export const AUDIO_EXTENSIONS = ['mp3', 'm4a', 'aac', 'wav', 'ogg', 'flac'] as const
export const MAX_DROPPED_MUSIC_FILES = 100
export const MAX_PLAYLIST_NAME_LENGTH = 80

/** A song of a collection. Its id is the catalog's, negated, so that it never meets an imported song's. */
export type PackTrack = {
  readonly id: number
  readonly file: string
  readonly sizeBytes: number
  readonly sha256: string
  readonly duration: number
  readonly title: string
  readonly artist: string
  readonly license: string
  readonly attribution: string
  readonly changes: string
  readonly sourceUrl: string
  readonly licenseUrl: string
}

export type PackCollection = {
  readonly id: string
  readonly title: string
  readonly description: string
  readonly image?: string | null
  readonly imageAttribution?: string | null
  readonly imageCreatorUrl?: string | null
  readonly imageSourceUrl?: string | null
  readonly tracks: readonly number[]
}

/** `installed`: downloaded, with every song on disk. */
export type MusicCollection = PackCollection & { readonly installed: boolean }

export type MusicPlaylist = {
  readonly id: number
  readonly name: string
  /** The cover that the asking project chose. */
  readonly image_id: number | null
  readonly tracks: readonly number[]
}

export type MusicImportResult = { readonly added: number; readonly skipped: number }
