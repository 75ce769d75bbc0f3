/*
 * Builds in memory what a file host would serve to tests, as a record from URL path to content.
 * `musicLibrary` and `germanPack` each put a manifest beside the files it names, with hashes taken
 * from the same contents, and `fetchFrom` answers requests from such a record.
 */
import { hashString } from '@main/utils/hash'

/** What a file host serves, by path. */
export type PublishedFiles = Record<string, string | Buffer>

export const MUSIC_PATH = '/Larkspine/music-library/main/'
export const TRANSLATIONS_PATH = '/Larkspine/translations/main/'

/** A `fetch` that answers from `files`, without declaring lengths. */
export const fetchFrom = (files: PublishedFiles) => async (url: string) => {
  // Only the path counts, so any host and query reach the same file.
  const body = files[new URL(url).pathname]
  return body === undefined ? new Response(null, { status: 404 }) : new Response(Buffer.from(body))
}

/** A music catalog of collections and their track ids, with the tracks' files. */
export function musicLibrary(
  collections: Record<string, number[]>,
  audioOf: (id: number) => string | Buffer = id => `song ${id}`,
  trackChanges: object = {},
): PublishedFiles {
  // A track may be in several collections: [1, 2] and [2, 3] flatten to 1, 2, 2, 3, and the set
  // leaves 1, 2, 3, so each is listed once.
  const ids = [...new Set(Object.values(collections).flat())]
  // `trackChanges` is spread last and so overrides fields of every track, while the served audio
  // stays as it was. A test can thus make the manifest disagree with its files.
  const manifest = {
    schemaVersion: 1,
    generatedAt: '2026-01-01',
    collections: Object.entries(collections).map(([id, tracks]) => ({
      id,
      title: id,
      description: 'For long nights.',
      tracks,
    })),
    tracks: ids.map(id => ({
      id,
      file: `tracks/all/${id}.mp3`,
      sizeBytes: Buffer.byteLength(audioOf(id)),
      sha256: hashString(audioOf(id)),
      duration: 60,
      title: `Tune ${id}`,
      artist: 'Mara',
      license: 'CC BY 4.0',
      attribution: 'By Mara',
      changes: 'None',
      sourceUrl: 'https://example.com/source',
      licenseUrl: 'https://example.com/licence',
      ...trackChanges,
    })),
  }
  return {
    [`${MUSIC_PATH}manifest.json`]: JSON.stringify(manifest),
    ...Object.fromEntries(ids.map(id => [`${MUSIC_PATH}tracks/all/${id}.mp3`, audioOf(id)])),
  }
}

/** A language manifest that offers one German pack. */
export function germanPack(
  host: string,
  resources: object,
  entryChanges: object = {},
): PublishedFiles {
  const names = { locale: 'de', name: 'German', nativeName: 'Deutsch', version: '1' }
  const pack = JSON.stringify({ schemaVersion: 1, ...names, sourceRevision: 'a', resources })
  const path = `${TRANSLATIONS_PATH}packs/de.json`
  // `entryChanges` works the same way here: it can replace the hash or the URL, but the pack is
  // still served unchanged under `path`.
  const entry = {
    ...names,
    completionPercent: 2,
    downloadUrl: new URL(path, host).href,
    sha256: hashString(pack),
    sizeBytes: pack.length,
    ...entryChanges,
  }
  const manifest = { schemaVersion: 1, generatedAt: '2026-01-01', languages: [entry] }
  return { [`${TRANSLATIONS_PATH}manifest.json`]: JSON.stringify(manifest), [path]: pack }
}
