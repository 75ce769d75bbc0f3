import type { PackCollection, PackTrack } from '@shared/music/music-records'
import { isRecord } from '@shared/utils/is-record'
import { z } from 'zod'

const FIRST_CATALOG_ID = 1000
const MAX_COLLECTION_BYTES = 500_000_000

export const COVER_PATH = /^images\/[a-z0-9-]+\/[a-z0-9-]+\.(?:png|jpe?g|webp|avif)$/
export const collectionIdSchema = z
  .string('Invalid collection.')
  .regex(/^[a-z0-9-]{1,64}$/, 'Invalid collection.')

const text = z.string().min(1)
const httpsUrl = z.string().refine(url => URL.canParse(url) && new URL(url).protocol === 'https:')

/** Negates a catalog id and keeps one that is negative already, so a stored manifest validates again. */
const trackIdSchema = z
  .int()
  .refine(id => Math.abs(id) >= FIRST_CATALOG_ID)
  .transform(id => -Math.abs(id))

export const trackFileSchema = z.object({
  id: trackIdSchema,
  file: z.string().regex(/^tracks\/[a-z0-9-]+\/[a-z0-9-]+\.mp3$/),
})

const trackSchema = trackFileSchema.extend({
  sizeBytes: z.int().min(1).max(100_000_000),
  sha256: z.string().regex(/^[0-9a-f]{64}$/),
  duration: z.number().positive(),
  title: text,
  artist: text,
  license: text,
  attribution: text,
  changes: text,
  sourceUrl: httpsUrl,
  licenseUrl: httpsUrl,
})

const collectionSchema = z
  .object({
    id: collectionIdSchema,
    title: text,
    description: text,
    image: z.string().regex(COVER_PATH).nullish(),
    imageAttribution: z.string().regex(/\S/).nullish(),
    imageCreatorUrl: httpsUrl.nullish(),
    imageSourceUrl: httpsUrl.nullish(),
    tracks: z.array(trackIdSchema).min(1),
  })
  .refine(({ id, image, imageAttribution, imageCreatorUrl, imageSourceUrl }) => {
    const credits = [imageAttribution, imageCreatorUrl, imageSourceUrl]
    if (!image) return !credits.some(Boolean)
    return image.startsWith(`images/${id}/`) && credits.every(Boolean)
  })

const outlineSchema = z.looseObject({
  schemaVersion: z.literal(1),
  generatedAt: z.string(),
  collections: z.array(z.unknown()).max(30),
  tracks: z.array(z.unknown()).max(200),
})

export type PackManifest = {
  readonly collections: readonly PackCollection[]
  readonly tracks: readonly PackTrack[]
}

/** Returns the manifest with negated track ids. Every path in it is then safe to join to a folder. */
export function validateMusicPackManifest(value: unknown): PackManifest {
  if (!isRecord(value)) throw new Error('Invalid music catalog.')
  const outline = outlineSchema.safeParse(value).data
  if (!outline) throw new Error('Unsupported music catalog.')
  const tracks = z.array(trackSchema).safeParse(outline.tracks).data
  if (!tracks || !hasUniqueIds(tracks)) throw new Error('Invalid music track in catalog.')
  const collections = z.array(collectionSchema).safeParse(outline.collections).data
  const sizes = new Map(tracks.map(track => [track.id, track.sizeBytes]))
  const fits = (collection: PackCollection) =>
    collection.tracks.reduce((sum, id) => sum + (sizes.get(id) ?? Infinity), 0) <=
    MAX_COLLECTION_BYTES
  if (!collections || !hasUniqueIds(collections) || !collections.every(fits))
    throw new Error('Invalid music collection in catalog.')
  return { ...outline, tracks, collections }
}

const hasUniqueIds = (items: readonly { id: unknown }[]) =>
  new Set(items.map(item => item.id)).size === items.length
