/*
 * Gathers credits from the music library, songs before covers, and merges those that share a name.
 */
import type { useMusicLibrary } from '@pages/foundation/data/music/music-library'
import type { Credit } from './credits'

/** The makers of the songs and covers of installed collections, each line once. */
export function musicCredits({
  songs,
  collections,
}: Pick<ReturnType<typeof useMusicLibrary>, 'songs' | 'collections'>): readonly Credit[] {
  // Songs without `builtin` add nothing, as `flatMap` drops the empty array.
  const ofSongs = songs.flatMap(({ builtin }) =>
    builtin
      ? [{ name: builtin.attribution, license: builtin.license, url: builtin.sourceUrl }]
      : [],
  )
  // A cover needs an installed collection, an attribution and a source address.
  const ofCovers = collections.flatMap(
    ({ installed, imageAttribution: name, imageSourceUrl: url }) =>
      installed && name && url ? [{ name, url }] : [],
  )
  return [...new Map([...ofSongs, ...ofCovers].map(credit => [credit.name, credit])).values()]
}
