import { findSongPath } from './song-files'

const PICTURE_TYPES = ['image/jpeg', 'image/png', 'image/webp']
const MAX_PICTURE_BYTES = 4_194_304

/** The cover that is embedded in a song's file, as a data URL. Null for any failure. */
export async function getMusicTrackArtwork(id: number): Promise<string | null> {
  try {
    const path = await findSongPath(id)
    if (!path) return null
    const { parseFile, selectCover } = await import('music-metadata')
    const { common } = await parseFile(path, { skipPostHeaders: true })
    const cover = selectCover(
      common.picture?.filter(
        ({ format, data }) => PICTURE_TYPES.includes(format) && data.length <= MAX_PICTURE_BYTES,
      ),
    )
    return cover
      ? `data:${cover.format};base64,${Buffer.from(cover.data).toString('base64')}`
      : null
  } catch {
    return null
  }
}
