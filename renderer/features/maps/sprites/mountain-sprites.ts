/*
 * Builds the definitions of the mountain sprites from picture paths alone, without an index file.
 * Two globs supply the URLs, and each path becomes an id and a label, so renaming a picture
 * changes the id that maps store.
 */
import { defaultTintChannel, type MapIconDefinition } from './sprite-definition'

/**
 * Leaves out the two pictures that the next glob loads as data URLs.
 */
const files = import.meta.glob<string>(
  ['../generated/sprites/mountains/*.png', '!**/*_19.png', '!**/*_24.png'],
  { eager: true, query: '?url', import: 'default' },
)
const smallPictures = import.meta.glob<string>('../generated/sprites/mountains/*_{19,24}.png', {
  eager: true,
  query: '?inline',
  import: 'default',
})

/** Id and label follow from the file name, `set__group__name.png`. */
export function mountainSprite(path: string, assetUrl: string): MapIconDefinition {
  const name = path.slice(path.lastIndexOf('/') + 1).replace(/\.png$/i, '')
  // Each run of other characters becomes one hyphen, with none left at the ends: `_plain!` gives
  // `plain`.
  const slug = name.replaceAll(/[^a-z\d]+/gi, '-').replaceAll(/^-|-$/g, '')
  return {
    id: `fantasy-custom-${slug.toLowerCase()}`,
    label: labelOf(name),
    source: 'asset',
    assetUrl,
    category: 'mountains',
    collection: 'Vintage Fantasy mountains',
    pack: 'Vintage Fantasy',
    variant: 'custom',
    tintChannels: [defaultTintChannel],
    chromaKeyGreenTint: true,
  }
}

/**
 * For `s__FMountains-type-c__Fantasy_Mountain__x` the group gives 'Type C' and the rest 'Fantasy
 * Mountain  x', which loses its prefix: 'Vintage Custom · Type C · x'. A name without `__` has an
 * empty group and is itself used as the rest.
 */
function labelOf(name: string): string {
  const [, group = '', ...rest] = name.split('__')
  const type = /^fmountains-type-([a-e])$/i.exec(group)?.[1]
  const centre = type ? `Type ${type.toUpperCase()}` : group.replaceAll('-', ' ')
  const words = (rest.length > 0 ? rest.join('__') : name).replaceAll('_', ' ')
  const last = words.replace(/^fantasy mountain */i, '')
  return `Vintage Custom · ${centre} · ${last}`.replaceAll(/\s+/g, ' ').trim()
}

export const mountainSprites = Object.entries({ ...files, ...smallPictures })
  .map(([path, url]) => mountainSprite(path, url))
  .sort((a, b) => a.label.localeCompare(b.label))
