/*
 * Builds the definitions of the library sprites when the module loads. Each key of the generated
 * index is a `category/name` path, which yields the id, the category and the picture's URL; the
 * entry adds the label and default tints.
 */
import index from '../generated/sprites.json'
import { type MapIconCategory, mapIconCategories } from './sprite-categories'
import type {
  MapIconDefinition,
  MapIconTintChannel,
  SpriteTints,
  TintChannelId,
} from './sprite-definition'

/** The build inlines the smallest of them. */
const urls = import.meta.glob<string>('../generated/sprites/*/*.webp', {
  eager: true,
  query: '?url',
  import: 'default',
})

/**
 * Used only for sprites with two or more channels; a single one is simply called 'Colour'.
 */
const channelLabels: Record<TintChannelId, string> = {
  red: 'Accent',
  green: 'Foliage',
  blue: 'Water',
}

function channelsOf(tints: SpriteTints): MapIconTintChannel[] {
  const entries = Object.entries(tints) as [TintChannelId, string][]
  return entries.map(([id, defaultHex]) => ({
    id,
    label: entries.length > 1 ? channelLabels[id] : 'Colour',
    defaultHex,
  }))
}

/**
 * The path `marks/fog-01` gives the id `marks-fog-01`. With a label such as 'Fog 1' the family is
 * `marks/Fog`; a label without a space and a final number leaves it undefined. Each index path
 * needs its .webp among the globbed files, or assetUrl is undefined.
 */
function librarySprite(path: string, label: string, tints: SpriteTints): MapIconDefinition {
  const [category, name] = path.split('/') as [MapIconCategory, string]
  const subject = /^(.+) \d+$/.exec(label)?.[1]
  const tintChannels = channelsOf(tints)
  return {
    id: `${category}-${name}`,
    label,
    source: 'asset',
    assetUrl: urls[`../generated/sprites/${path}.webp`]!,
    category,
    family: subject && `${category}/${subject}`,
    tintChannels,
    chromaKeyGreenTint: tintChannels.length > 0,
  }
}

/**
 * Numeric comparison puts 'Oak 2' before 'Oak 10'.
 */
const { compare } = new Intl.Collator('en', { numeric: true })
const placeOf = ({ category }: MapIconDefinition) =>
  mapIconCategories.findIndex(({ value }) => value === category)

/** By category, then by label. */
export const librarySprites = Object.entries(index)
  .map(([path, { label, tints }]) => librarySprite(path, label, tints))
  .sort((a, b) => placeOf(a) - placeOf(b) || compare(a.label, b.label))
