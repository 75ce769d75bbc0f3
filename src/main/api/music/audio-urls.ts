import { findPackCover } from './packs/pack-downloads'
import { findSongPath } from './song-files'

/** The file behind a `larkspine-audio:` URL, or null. Pages never learn a path. */
export async function resolveAudioUrl(url: string): Promise<string | null> {
  const [, host, path = ''] = /^[a-z-]+:\/\/([a-z-]+)\/(.*)$/.exec(url) ?? []
  if (host === 'cover' || host === 'cached-cover')
    return findPackCover(path, { mayDownload: host === 'cover' })
  const isSong = host === 'track' ? /^\d+$/.test(path) : host === 'pack' && /^-\d+$/.test(path)
  return isSong ? findSongPath(Number(path)) : null
}
